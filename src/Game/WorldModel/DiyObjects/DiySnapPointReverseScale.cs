using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Lets everything on a piece of furniture move with it, in its own size, while the piece is placed in the scene editor.</summary>
public sealed class DiySnapPointReverseScale : Component
{
    private Passengers? passengers;

    protected override void OnEnabled() => passengers = new Passengers(Object);

    protected override void OnDisabled() => passengers?.RestoreDepth();

    protected override void OnLateFrame()
    {
        passengers?.FollowFurniture();
        passengers?.KeepInFrontOf(Object);
    }
}
