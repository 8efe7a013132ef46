using Engine.Animation;
using Engine.Audio;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds and creates assets that have a file each, such as pictures and sounds.</summary>
/// <param name="Names">Returns the names of all such assets in a folder.</param>
/// <param name="Has">Whether a folder has an asset of this name.</param>
/// <param name="Make">Creates an asset, or returns null if that fails.</param>
internal sealed record FileAssets(
    Func<ContentFolder, IEnumerable<string>> Names, Func<ContentFolder, string, bool> Has, Func<ContentFolder, string, Asset?> Make)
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
            static _ => AnimationLibrary.Names,
            static (_, name) => AnimationLibrary.Find(name) is not null,
            static (_, name) => AnimationLibrary.Find(name)),
    };

    /// <summary>Returns the functions for a type, or null if its assets have no files.</summary>
    public static FileAssets? Of(Type type) => Kinds.GetValueOrDefault(type);
}
