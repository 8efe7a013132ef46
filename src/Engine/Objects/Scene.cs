namespace Engine.Objects;

/// <summary>A loaded scene with its objects.</summary>
public sealed class Scene
{
    private readonly List<SceneObject> roots = [];

    internal Scene(string name, int index) => (Name, Index) = (name, index);

    public string Name { get; }

    /// <summary>The number among the built-in scenes, or -1 for all others.</summary>
    public int Index { get; }

    public IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>The roots as a list that can be reordered.</summary>
    internal List<SceneObject> Siblings => roots;

    /// <summary>Whether the scene is loaded, and hasn't been replaced or unloaded yet.</summary>
    public bool IsLive { get; internal set; } = true;

    /// <summary>Returns all components of a type on active objects, parents before children.</summary>
    public List<T> All<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in roots)
            if (inactiveToo || root.IsActive) root.CollectBelow(found, inactiveToo);
        return found;
    }

    public override string ToString() => Name;

    internal void Add(SceneObject root) => roots.Add(root);

    internal void Remove(SceneObject root) => roots.Remove(root);
}
