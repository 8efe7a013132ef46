using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Storing;
using Game.Characters;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

// Walls and floors made from photos.
public sealed partial class BGPicker
{
    [Setup] private PhotoTaker? photoTaker;
    [Setup] private BGSpriteMasker? spriteMasker;
    [Setup] private DiyDefaultNames? diyDefaultNames;
    [Setup] private EnterNamePanel? enterNamePanel;

    private readonly List<Picture> photos = [];
    private readonly HashSet<string> takenSkinNames = [];

    /// <summary>Takes a photo for the wall or the floor, whichever section is open, and previews it.</summary>
    [Operation]
    public void TakePicture()
    {
        if (photoTaker is not null && spriteMasker is not null && sections[currentSection] is { Data.serializer: not null } section)
            StartRoutine(AddPhoto(photoTaker, spriteMasker, section));
    }

    private IEnumerator<Wait> AddPhoto(PhotoTaker taker, BGSpriteMasker masker, Section section)
    {
        var request = new PhotoRequest(masker) { Title = section.Data.sectionName };
        Dismiss();
        yield return taker.Take(request);
        Show();
        if (request.Photo is not { } photo) yield break;
        var serializer = section.Data.serializer!;
        var name = diyDefaultNames!.GetDefaultNameFor(serializer.imageType, takenSkinNames);
        enterNamePanel?.Show(entered => name = entered, takenSkinNames.Concat(AllButtons.Select(static button => button.skin.Name)), name);
        // The photo is saved even if the player closes the name panel or leaves the scene.
        try { yield return Wait.While(() => enterNamePanel is { IsOverlayActive: true }); }
        finally { serializer.SaveImage(photo, name); }
        var skin = CreateSkin(section, photo, name);
        AddSkin(section, skin);
        OnSelected(skin);
        AnnounceCreated(skin, serializer.imageType);
    }

    /// <summary>Adds samples for photos that were taken earlier.</summary>
    private void AddPhotos(Section section)
    {
        foreach (var file in (section.Data.serializer?.GetAllFiles() ?? []).Order(StringComparer.Ordinal))
        {
            if (System.IO.Path.GetFileNameWithoutExtension(file).Split('_') is not [_, var name, _]
                || section.Data.skins.FetchSkin(name) is not null)
                continue;
            if (SerDes.DeserializeImageLazily(file) is { } photo) AddSkin(section, CreateSkin(section, photo, name));
        }
    }

    /// <summary>Creates a look in which the photo replaces the plain wall or floor, scaled to its height and repeated sideways.</summary>
    private Skin CreateSkin(Section section, Picture photo, string name)
    {
        photos.Add(photo);
        photo.PixelsPerUnit = photo.Height / section.Data.photoHeight;
        // Moves the pivot from the centre to the lower edge, as for walls.
        var picture = Picture.FromParts(photo.Size, [new PicturePart(photo, default, Color.White)]);
        return Skin.FromPhoto(name, picture.WithName(section.Data.spriteName), section.Data.skins.FetchDefaultSkin());
    }

    private void AddSkin(Section section, Skin skin)
    {
        takenSkinNames.Add(skin.Name);
        section.Data.skins.AddSkin(skin);
        AddButton(section, skin, section.PackSampleCount + 1); // the newest photo first
    }
}
