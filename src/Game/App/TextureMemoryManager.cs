using Engine.Drawing;
using Engine.Objects;

namespace Game.App;

/// <summary>
/// Counts the references to pictures that were created during play, such as photos, thumbnails and downloads,
/// and frees a picture when it is no longer used.
/// </summary>
public static class TextureMemoryManager
{
    private static readonly Dictionary<object, HashSet<Picture>> allocatedTexturesMap = new(ReferenceEqualityComparer.Instance);
    private static readonly Dictionary<Picture, int> refCountMap = [];

    /// <summary>Adds a reference to a picture. Each call counts, even with the same owner.</summary>
    public static void Add(Picture? picture, object owner)
    {
        if (picture.Alive() is not { } existing) return;
        if (!allocatedTexturesMap.TryGetValue(owner, out var pictures)) allocatedTexturesMap[owner] = pictures = [];
        pictures.Add(existing);
        refCountMap[existing] = refCountMap.GetValueOrDefault(existing) + 1;
    }

    /// <summary>Removes a reference to a picture. A picture that was never added is freed at once.</summary>
    public static void Remove(Picture? picture, object owner)
    {
        if (picture.Alive() is not { } existing) return;
        allocatedTexturesMap.GetValueOrDefault(owner)?.Remove(existing);
        Release(existing);
    }

    /// <summary>Removes one reference to each of the owner's pictures.</summary>
    public static Task ReleaseAllAsync(object owner, bool unloadUnusedAssets = false)
    {
        if (allocatedTexturesMap.Remove(owner, out var pictures)) ReleaseAsync(pictures);
        return Task.CompletedTask;
    }

    /// <summary>Removes one reference to each of the given pictures.</summary>
    public static Task ReleaseAsync(HashSet<Picture> pictures)
    {
        foreach (var picture in pictures)
            if (refCountMap.ContainsKey(picture)) Release(picture);
        pictures.Clear();
        return Task.CompletedTask;
    }

    private static void Release(Picture picture)
    {
        var remainingCount = refCountMap.GetValueOrDefault(picture) - 1;
        if (remainingCount > 0)
        {
            refCountMap[picture] = remainingCount;
            return;
        }
        refCountMap.Remove(picture);
        // Pictures from the content are shared and freed automatically.
        if (picture.Key == "") picture.Destroy();
    }
}
