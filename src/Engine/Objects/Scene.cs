namespace Engine.Objects;

/// <summary>One place of the game, with the objects that stand in it.</summary>
public sealed class Scene
{
    private readonly List<SceneObject> roots = [];

    internal Scene(string name, int index) => (Name, Index) = (name, index);

    public string Name { get; }

    /// <summary>Its number among the built-in scenes, or -1 for one that came later.</summary>
    public int Index { get; }

    public IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>The same, for a root that changes its place among them.</summary>
    internal List<SceneObject> Siblings => roots;

    /// <summary>Loaded, and not yet replaced.</summary>
    public bool IsLive { get; internal set; } = true;

    /// <summary>All components of a kind that are active here, from the top down.</summary>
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
