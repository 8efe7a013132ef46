using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Belongs to the place rather than to the thing, such as the cord up to the ceiling: on a card the thing is shown without it.</summary>
public sealed class OnlyInPlace : Component, IShapesLooks
{
    void IShapesLooks.ShapeLooks() => Object.Active = false;
}
