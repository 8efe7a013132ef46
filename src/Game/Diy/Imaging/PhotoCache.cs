using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;

namespace Game.Diy.Imaging;

/// <summary>Loads photos of items, each once, and keeps them in memory for as long as their holder needs them.</summary>
/// <param name="textureCache">The photos loaded in any scene. Some may be destroyed by now.</param>
internal sealed class PhotoCache(Dictionary<string, Picture> textureCache, SceneObject holder)
{
    private readonly HashSet<string> files = [];

    public IReadOnlyCollection<string> Files => files;

    public Picture? Load(string file) => Load(file, SerDes.DeserializeImage);

    /// <summary>Like <see cref="Load(string)"/>, but leaves the pixels on the disk until the photo is shown.</summary>
    public Picture? LoadLazily(string file) => Load(file, SerDes.DeserializeImageLazily);

    /// <summary>Keeps a photo until <see cref="Remove"/> is called or the holder is destroyed, and longer if others use it.</summary>
    public void Add(string file, Picture photo)
    {
        textureCache[file] = photo;
        if (files.Add(file)) TextureMemoryManager.Add(photo, holder);
    }

    public void Remove(string file)
    {
        if (files.Remove(file)) TextureMemoryManager.Remove(textureCache.GetValueOrDefault(file), holder);
    }

    private Picture? Load(string file, Func<string, Picture?> read)
    {
        var photo = textureCache.GetValueOrDefault(file).Alive() ?? read(file);
        if (photo is not null) Add(file, photo);
        return photo;
    }
}
