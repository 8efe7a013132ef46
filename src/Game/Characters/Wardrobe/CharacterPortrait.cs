using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.Behaviours.Looks;

namespace Game.Characters.Wardrobe;

/// <summary>Takes pictures of dressed characters, for buttons and the gallery.</summary>
internal static class CharacterPortrait
{
    private const int Size = 256;

    private static readonly Vector3 Position = new(0, 500, 0); // far away from everything else

    /// <summary>Takes a picture of a character in these clothes, from head to foot. Returns null if there is no camera.</summary>
    public static Picture? Take(Character character, CustomizationSerializer.CharacterData? clothes)
    {
        if (Camera.Main is not { } camera) return null;
        var photoParent = new SceneObject("Photo") { Position = Position };
        var characterPreview = ObjectPreview.Make(
            character.Object, photoParent, keep: static part => part is CharacterCustomizer or Reskinner or Recolorer);
        characterPreview.Get<CharacterCustomizer>()!.SetNameFrom(character);
        if (clothes is not null) characterPreview.Get<CharacterCustomizer>()!.SetCustomizationFromData(clothes);
        var height = character.Get<Box>()?.Size.Y ?? 4;
        var halfSize = height * 0.69f; // leaves room for hats
        var middle = Position.Flat() + new Vector2(0, height * 0.61f);
        var background = camera.Background;
        camera.Background = default; // transparent
        var picture = camera.Capture(
            Size, Size, new Bounds(middle - new Vector2(halfSize), middle + new Vector2(halfSize)), withInterface: false);
        camera.Background = background;
        photoParent.Active = false; // it is destroyed at the end of the frame, and another picture may be taken before that
        photoParent.Destroy();
        return picture;
    }
}
