using Engine.Content;
using Engine.Drawing;

namespace Engine.Animation;

/// <summary>The pictures that a part of the interface shows in the course of a clip.</summary>
/// <param name="part">The path of the part, as in <see cref="Track"/>.</param>
/// <param name="keys">The times from which on the pictures are shown; null stands for the part's own picture.</param>
internal sealed class PictureTrack(string part, (float Time, ValueNode? Key)[] keys)
{
    private readonly Picture?[] pictures = new Picture?[keys.Length];

    public string Part => part;

    /// <summary>Returns the picture at a given time, or null for the part's own.</summary>
    public Picture? FindPicture(float time)
    {
        var i = keys.Length - 1;
        while (i >= 0 && keys[i].Time > time + 1e-4f) i--;
        return i >= 0 ? Find(i) : null;
    }

    /// <summary>Finds all pictures in advance, so that the game doesn't have to wait for them later. Missing ones are reported.</summary>
    public void FindPictures()
    {
        for (var i = 0; i < keys.Length; i++) Find(i);
    }

    private Picture? Find(int i) => keys[i].Key is { } key ? pictures[i] ??= Assets.Library.Read<Picture>(key) : null;
}
