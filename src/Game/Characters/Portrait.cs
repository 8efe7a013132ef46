using Engine.Interface;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Shows a character's head on the image of the same object.</summary>
public sealed class Portrait : Component
{
    [Setup] private string figure = null!; // name in the rig

    protected override void OnCreated() => Get<Image>()!.Picture = HeadPictures.Draw(figure);
}
