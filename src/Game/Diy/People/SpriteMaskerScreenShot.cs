using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Makes a character without separate limbs from a single picture. It is as tall as its template.</summary>
public sealed class SpriteMaskerScreenShot : PhotoCharacterCreator
{
    [Setup] private CreateCharacterFromImages maskCharacterPrefab = null!;

    /// <summary>Makes a character from the confirmed picture, and takes ownership of the picture.</summary>
    public SceneObject OnConfirm(Picture texture)
    {
        var character = PhotoCharacter.CreateNew(DiyObjectType, V3B.Preset.Medium);
        character.SetDisplayImage(new PixelBuffer(texture));
        character.SetPhoto(PhotoCharacter.WholeBody, texture);
        Save(character);
        return SpawnInPlace(character);
    }

    protected override CreateCharacterFromImages FindTemplate(V3B.Preset preset) => maskCharacterPrefab;
}
