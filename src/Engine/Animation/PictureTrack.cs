using Engine.Content;
using Engine.Drawing;

namespace Engine.Animation;

/// <summary>Changes the picture of one part of the interface over time.</summary>
/// <param name="part">As in <see cref="Track"/>.</param>
/// <param name="keys">From a time on the picture is this; null is the part's own.</param>
internal sealed class PictureTrack(string part, (float Time, ValueNode? Key)[] keys)
{
    private readonly Picture?[] pictures = new Picture?[keys.Length];

    public string Part => part;

    /// <summary>What it says at a time; null for the part's own picture.</summary>
    public Picture? At(float time)
    {
        var i = keys.Length - 1;
        while (i >= 0 && keys[i].Time > time + 1e-4f) i--;
        return i >= 0 ? Find(i) : null;
    }

    /// <summary>Finds all its pictures, so that nobody waits for one later. What is missing is reported.</summary>
    public void FindPictures()
    {
        for (var i = 0; i < keys.Length; i++) Find(i);
    }

    private Picture? Find(int i) => keys[i].Key is { } key ? pictures[i] ??= Assets.Library.Read<Picture>(key) : null;
}
