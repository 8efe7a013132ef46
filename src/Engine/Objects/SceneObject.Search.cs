namespace Engine.Objects;

// Search for components and children.
public sealed partial class SceneObject
{
    /// <summary>Returns the first component of a class or interface on this object, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T { } found && !component.IsDestroyed) return found;
        return null;
    }

    /// <summary>Returns the nearest component of a type on the object or its ancestors, or null.</summary>
    public T? FindAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Returns the first component of a type on the object or its descendants, or null.</summary>
    public T? FindBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsSearchable) return null;
        if (Get<T>() is { } first) return first;
        foreach (var child in children)
            if ((inactiveToo || child.isSwitchedOn) && child.FindBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>Returns all components of a type on the object and its descendants, parents before children.</summary>
    public List<T> AllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        if (inactiveToo || IsSearchable) CollectBelow(found, inactiveToo);
        return found;
    }

    /// <summary>Returns all components of a type on the object and its ancestors, nearest first.</summary>
    public List<T> AllAbove<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        for (var at = this; at is not null; at = at.Parent)
            if (inactiveToo || at.IsSearchable) at.CollectOwn(found);
        return found;
    }

    /// <summary>Returns a child by its name or a path such as Main/Open, or null.</summary>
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
            if (component is T { } match && !component.IsDestroyed) found.Add(match);
    }
}
