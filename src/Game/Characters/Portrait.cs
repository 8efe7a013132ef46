using Engine.Interface;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Shows somebody's head on the image beside it.</summary>
public sealed class Portrait : Component
{
    [Setup] private string figure = null!; // of the rig

    protected override void OnCreated() => Get<Image>()!.Picture = Heads.Draw(figure);
}
