using Engine.Drawing;
using Engine.Objects;

namespace Game.App;

/// <summary>
/// Knows who shows which of the pictures that were made while playing: photos, thumbnails, downloads.
/// When the last one gives a picture back, its memory is freed.
/// </summary>
public static class TextureMemoryManager
{
    private static readonly Dictionary<object, HashSet<Picture>> allocatedTexturesMap = new(ReferenceEqualityComparer.Instance);
    private static readonly Dictionary<Picture, int> refCountMap = [];

    /// <summary>The owner shows the picture from now on; every call counts.</summary>
    public static void Add(Picture? picture, object owner)
    {
        if (picture.Alive() is not { } shown) return;
        if (!allocatedTexturesMap.TryGetValue(owner, out var pictures)) allocatedTexturesMap[owner] = pictures = [];
        pictures.Add(shown);
        refCountMap[shown] = refCountMap.GetValueOrDefault(shown) + 1;
    }

    /// <summary>The owner no longer shows it. One that nobody has added goes at once.</summary>
    public static void Remove(Picture? picture, object owner)
    {
        if (picture.Alive() is not { } shown) return;
        allocatedTexturesMap.GetValueOrDefault(owner)?.Remove(shown);
        Release(shown);
    }

    /// <summary>The owner gives back all that it shows.</summary>
    public static Task ReleaseAllAsync(object owner, bool unloadUnusedAssets = false)
    {
        if (allocatedTexturesMap.Remove(owner, out var pictures)) ReleaseAsync(pictures);
        return Task.CompletedTask;
    }

    /// <summary>Gives back one reference to each of these pictures.</summary>
    public static Task ReleaseAsync(HashSet<Picture> pictures)
    {
        foreach (var picture in pictures)
            if (refCountMap.ContainsKey(picture)) Release(picture);
        pictures.Clear();
        return Task.CompletedTask;
    }

    private static void Release(Picture picture)
    {
        var left = refCountMap.GetValueOrDefault(picture) - 1;
        if (left > 0)
        {
            refCountMap[picture] = left;
            return;
        }
        refCountMap.Remove(picture);
        // Pictures of the content are shared by the whole game, and free themselves when nobody looks.
        if (picture.Key == "") picture.Destroy();
    }
}
