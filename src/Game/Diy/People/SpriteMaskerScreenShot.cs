using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Makes somebody out of a single picture, in one piece like a paper puppet. She is as tall as the body that she gets.</summary>
public sealed class SpriteMaskerScreenShot : PhotoPeopleMaker
{
    [Setup] private CreateCharacterFromImages maskCharacterPrefab = null!;

    /// <summary>The child likes the picture, which belongs to her from now on.</summary>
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
