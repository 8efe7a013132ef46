using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds objects by the names with which content refers to them.</summary>
internal static class References
{
    /// <summary>The nearest object of that name, below first, then outwards; <c>#</c> alone is the object itself.</summary>
    /// <param name="reference">Such as #Name, or #Name/Child for a child of it.</param>
    /// <param name="isAmbiguous">Another one is just as near.</param>
    public static SceneObject? Find(SceneObject from, string reference, out bool isAmbiguous)
    {
        isAmbiguous = false;
        if (reference == "#") return from;
        var path = reference[1..];
        for (var at = from; at is not null; at = at.Parent)
            if (FindBelow(at, path, out isAmbiguous) is { } found) return found;
        return from.Root.Name == path ? from.Root : null;
    }

    private static SceneObject? FindBelow(SceneObject top, string path, out bool isAmbiguous)
    {
        isAmbiguous = false;
        for (IReadOnlyList<SceneObject> level = [top]; level.Count > 0; level = [.. level.SelectMany(thing => thing.Children)])
        {
            SceneObject? found = null;
            foreach (var thing in level)
            {
                if (thing.Child(path) is not { } match) continue;
                isAmbiguous |= found is not null;
                found ??= match;
            }
            if (found is not null) return found;
        }
        return null;
    }
}
