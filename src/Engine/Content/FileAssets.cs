using Engine.Animation;
using Engine.Audio;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Assets that are files of their own, and how they are found and made.</summary>
/// <param name="Names">All that a folder has.</param>
/// <param name="Has">Whether a folder has one of this name.</param>
/// <param name="Make">Makes it.</param>
internal sealed record FileAssets(Func<ContentFolder, IEnumerable<string>> Names, Func<ContentFolder, string, bool> Has, Func<ContentFolder, string, Asset?> Make)
{
    private static readonly Dictionary<Type, FileAssets> Kinds = new()
    {
        [typeof(Picture)] = new(
            static folder => folder.Pictures.Names,
            static (folder, name) => folder.Pictures.Contains(name),
            static (folder, name) => Picture.FromPack(folder.Pictures, name)),
        [typeof(Sound)] = new(
            static folder => folder.Sounds.Keys,
            static (folder, name) => folder.Sounds.ContainsKey(name),
            static (folder, name) => new Sound(folder.Sounds[name]) { Key = name }),
        [typeof(Controller)] = new(
            static _ => Clips.Names,
            static (_, name) => Clips.Find(name) is not null,
            static (_, name) => Clips.Find(name)),
    };

    /// <summary>The way of a type, or null if its assets are no files.</summary>
    public static FileAssets? Of(Type type) => Kinds.GetValueOrDefault(type);
}
