namespace Engine.Objects;

// Finding components and children.
public sealed partial class SceneObject
{
    /// <summary>Its own component of a kind, class or interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T { } found && !component.IsGone) return found;
        return null;
    }

    /// <summary>The nearest component of a kind, on the object or above it.</summary>
    public T? FindAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>The first component of a kind, on the object or below it.</summary>
    public T? FindBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsSearchable) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
            if ((inactiveToo || child.isSwitchedOn) && child.FindBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>All components of a kind, on the object and below it, from the top down.</summary>
    public List<T> AllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        if (inactiveToo || IsSearchable) CollectBelow(found, inactiveToo);
        return found;
    }

    /// <summary>All components of a kind, on the object and above it, nearest first.</summary>
    public List<T> AllAbove<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        for (var at = this; at is not null; at = at.Parent)
            if (inactiveToo || at.IsSearchable) at.CollectOwn(found);
        return found;
    }

    /// <summary>The child of that name, or the one at a path such as Main/Open.</summary>
    public SceneObject? Child(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            at = at.children.Find(child => child.Name == name);
            if (at is null) return null;
        }
        return at;
    }

    internal void CollectBelow<T>(List<T> found, bool inactiveToo) where T : class
    {
        CollectOwn(found);
        foreach (var child in children)
            if (inactiveToo || child.isSwitchedOn) child.CollectBelow(found, inactiveToo);
    }

    private bool IsSearchable => IsActive || (isSwitchedOn && Scene is null);

    private void CollectOwn<T>(List<T> found) where T : class
    {
        foreach (var component in components)
            if (component is T { } match && !component.IsGone) found.Add(match);
    }
}
