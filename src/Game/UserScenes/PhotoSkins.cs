using Engine.Drawing;
using Game.App.Storing;
using Game.Characters;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>The walls and floors that were made from photos.</summary>
internal sealed class PhotoSkins
{
    private readonly List<Picture> photos = [];
    private readonly HashSet<string> takenSkinNames = [];

    public IReadOnlySet<string> Names => takenSkinNames;

    /// <summary>Adds a skin for each photo that was saved for the wall or the floor, and returns these skins, the newest last.</summary>
    public List<Skin> AddSaved(BGPicker.SectionData section)
    {
        var skins = new List<Skin>();
        var files = (section.serializer?.GetAllFiles() ?? [])
            .OrderBy(static file => DIYSerializer.GetCreationTime([file]), StringComparer.Ordinal);
        foreach (var file in files)
        {
            if (System.IO.Path.GetFileNameWithoutExtension(file).Split('_') is [_, var name, _] && section.skins.FetchSkin(name) is null
                && SerDes.DeserializeImageLazily(file) is { } photo)
                skins.Add(Add(section, photo, name));
        }
        return skins;
    }

    public Skin Add(BGPicker.SectionData section, Picture photo, string name)
    {
        photos.Add(photo);
        var skin = CreateSkin(section, photo, name);
        takenSkinNames.Add(skin.Name);
        section.skins.AddSkin(skin);
        return skin;
    }

    public void Destroy() => photos.ForEach(static photo => photo.Destroy());

    /// <summary>Creates a skin in which the photo replaces the plain wall or floor, scaled to its height and repeated sideways.</summary>
    private static Skin CreateSkin(BGPicker.SectionData section, Picture photo, string name)
    {
        photo.PixelsPerUnit = photo.Height / section.photoHeight;
        // Moves the pivot from the centre to the lower edge, as for walls.
        var picture = Picture.FromParts(photo.Size, [new PicturePart(photo, default, Color.White)]);
        return Skin.FromPhoto(name, picture.WithName(section.spriteName), section.skins.FetchDefaultSkin());
    }
}
