namespace Engine.Objects;

// Parent, scene and siblings.
public sealed partial class SceneObject
{
    private int lastIndex; // checked first, because it is usually still correct and saves a search among all siblings

    /// <summary>The index among the parent's children, or among the roots of the scene.</summary>
    public int SiblingIndex
    {
        get
        {
            if ((Parent?.children ?? scene?.Siblings) is not { } siblings) return 0;
            if ((uint)lastIndex >= siblings.Count || siblings[lastIndex] != this) lastIndex = siblings.IndexOf(this);
            return lastIndex;
        }
        set
        {
            if ((Parent?.children ?? scene?.Siblings) is not { } siblings) return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.Frame?.OnChildrenChanged();
            if (IsActive) Scenes.Revision++;
        }
    }

    /// <summary>Whether the object is the other one or a descendant of it.</summary>
    public bool IsBelow(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other) return true;
        return false;
    }

    /// <summary>Changes the parent; null makes the object a root of the active scene.</summary>
    /// <param name="keepWorldTransform">Whether to keep the position, angle and scale in the world instead of the local ones.</param>
    public void SetParent(SceneObject? parent, bool keepWorldTransform = true)
    {
        if (IsDestroyed) return;
        if (parent == Parent && (parent is not null || Scene == Scenes.Active)) return;
        if (parent is not null && parent.IsBelow(this))
            throw new InvalidOperationException($"{parent.Path} can't be the parent of {Path}, which contains it");
        var transform = ToWorld;
        var restTransform = RestToWorld;
        var z = Position.Z;
        Detach();
        Parent = parent;
        if (parent is null) (scene = Scenes.Active).Add(this);
        else parent.children.Add(this);
        if (keepWorldTransform) SetWorldTransform(transform, restTransform, z);
        MarkMoved();
        Frame?.OnParentChanged();
        parent?.Frame?.OnChildrenChanged();
        UpdateBeingDestroyed();
        UpdateActive();
    }

    /// <summary>Keeps the object and its descendants when the scene changes.</summary>
    public void KeepAcrossScenes() => MoveTo(Scenes.Kept);

    internal void MoveTo(Scene target)
    {
        if (IsDestroyed) return;
        var transform = ToWorld;
        var restTransform = RestToWorld;
        var z = Position.Z;
        Detach();
        Parent = null;
        (scene = target).Add(this);
        SetWorldTransform(transform, restTransform, z);
        MarkMoved();
        if (IsActive != (isSwitchedOn && target.IsLive)) UpdateActive();
    }

    /// <summary>Makes the tree a root of a scene without activating it.</summary>
    internal void AddToScene(Scene target)
    {
        Detach();
        Parent = null;
        (scene = target).Add(this);
    }

    /// <summary>Adds a detached tree to a parent without activating it. Its local position stays.</summary>
    internal void AddToParent(SceneObject parent)
    {
        Detach();
        Parent = parent;
        parent.children.Add(this);
        MarkMoved();
        Frame?.OnParentChanged();
        parent.Frame?.OnChildrenChanged();
        UpdateBeingDestroyed();
    }

    /// <summary>Whether the object comes later in the tree, and so is drawn over the other if layer, order and depth are equal.</summary>
    internal bool IsDrawnAfter(SceneObject other)
    {
        var one = this;
        var two = other;
        var level = one.CountAncestors();
        var otherLevel = two.CountAncestors();
        for (var i = otherLevel; i < level; i++) one = one.Parent!;
        for (var i = level; i < otherLevel; i++) two = two.Parent!;
        if (one == two) return level > otherLevel;
        while (one.Parent != two.Parent)
        {
            one = one.Parent!;
            two = two.Parent!;
        }
        return one.Parent is null && one.scene != two.scene ? one.Id > two.Id : one.SiblingIndex > two.SiblingIndex;
    }

    private int CountAncestors() => Parent is null ? 0 : 1 + Parent.CountAncestors();

    private void Detach()
    {
        if (IsActive) Scenes.Revision++;
        if (Parent is not null)
        {
            Parent.children.Remove(this);
            Parent.Frame?.OnChildrenChanged();
        }
        else scene?.Remove(this);
        scene = null;
    }
}
