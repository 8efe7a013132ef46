using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;

namespace Game.Diy.Imaging;

/// <summary>Photos of things that were made: each is read once, and held as long as its holder needs it.</summary>
/// <param name="textureCache">What was read in any place. Some may be gone by now.</param>
internal sealed class HeldPhotos(Dictionary<string, Picture> textureCache, SceneObject holder)
{
    private readonly HashSet<string> files = [];

    public IReadOnlyCollection<string> Files => files;

    public Picture? Load(string file) => Find(file, SerDes.DeserializeImage);

    /// <summary>The same for one that perhaps nobody looks at.</summary>
    public Picture? Find(string file) => Find(file, SerDes.FindImage);

    /// <summary>As long as the holder is there, or until it lets go of it; longer if somebody else shows it.</summary>
    public void Keep(string file, Picture photo)
    {
        textureCache[file] = photo;
        if (files.Add(file)) TextureMemoryManager.Add(photo, holder);
    }

    public void LetGo(string file)
    {
        if (files.Remove(file)) TextureMemoryManager.Remove(textureCache.GetValueOrDefault(file), holder);
    }

    private Picture? Find(string file, Func<string, Picture?> read)
    {
        var photo = textureCache.GetValueOrDefault(file).Alive() ?? read(file);
        if (photo is not null) Keep(file, photo);
        return photo;
    }
}
