using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Makes a character without separate limbs from a single picture. It is as tall as its template.</summary>
public sealed class SpriteMaskerScreenShot : PhotoPeopleMaker
{
    [Setup] private CreateCharacterFromImages maskCharacterPrefab = null!;

    /// <summary>Makes a character from the confirmed picture, and takes ownership of the picture.</summary>
    public SceneObject OnConfirm(Picture texture)
    {
        var person = PhotoPerson.Begin(DiyObjectType, V3B.Preset.Medium);
        person.SetDisplayImage(new PixelSheet(texture));
        person.SetPhoto(PhotoPerson.WholeBody, texture);
        Keep(person);
        return BringIntoRoom(person);
    }

    protected override CreateCharacterFromImages FindTemplate(V3B.Preset preset) => maskCharacterPrefab;
}
