using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds objects by references in content, such as #Name.</summary>
internal static class References
{
    /// <summary>Returns the nearest object of a name, or null. Searches below the object first, then below each of its ancestors.</summary>
    /// <param name="reference">#Name, #Name/Child for one of its children, or # for the object itself.</param>
    /// <param name="isAmbiguous">Whether another object of that name is equally near.</param>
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
