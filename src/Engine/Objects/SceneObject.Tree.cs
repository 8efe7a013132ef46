namespace Engine.Objects;

// What it hangs on, and how it is handed around.
public sealed partial class SceneObject
{
    private int lastIndex; // mostly still true: in a full room it would take long to look for it each time

    /// <summary>Its place among its parent's children, or among the roots of its scene.</summary>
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
            Parent?.Frame?.ChildrenChanged();
            if (IsActive) Scenes.Revision++;
        }
    }

    public bool IsBelow(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other) return true;
        return false;
    }

    /// <summary>Gives it another parent, or none. Unless told otherwise it stays where it is in the world.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        if (IsGone) return;
        if (parent == Parent && (parent is not null || Scene == Scenes.Active)) return;
        if (parent is not null && parent.IsBelow(this)) throw new InvalidOperationException($"{parent.Path} can't hold {Path}: it is a part of it");
        var (place, still, z) = (ToWorld, StillToWorld, Position.Z);
        Leave();
        Parent = parent;
        if (parent is null) (scene = Scenes.Active).Add(this);
        else parent.children.Add(this);
        if (keepPlace) StayAt(place, still, z);
        MarkMoved();
        Frame?.ParentChanged();
        parent?.Frame?.ChildrenChanged();
        UpdateDying();
        UpdateActive();
    }

    /// <summary>Keeps the object, and all below it, when the scene changes.</summary>
    public void KeepAcrossScenes() => MoveTo(Scenes.Kept);

    internal void MoveTo(Scene target)
    {
        if (IsGone) return;
        var (place, still, z) = (ToWorld, StillToWorld, Position.Z);
        Leave();
        Parent = null;
        (scene = target).Add(this);
        StayAt(place, still, z);
        MarkMoved();
        if (IsActive != (isSwitchedOn && target.IsLive)) UpdateActive();
    }

    /// <summary>Puts a tree into a scene without waking it yet.</summary>
    internal void Settle(Scene target)
    {
        Leave();
        Parent = null;
        (scene = target).Add(this);
    }

    /// <summary>Puts a detached tree below a parent, at the place that it has there, without waking it yet.</summary>
    internal void Hang(SceneObject parent)
    {
        Leave();
        Parent = parent;
        parent.children.Add(this);
        MarkMoved();
        Frame?.ParentChanged();
        parent.Frame?.ChildrenChanged();
        UpdateDying();
    }

    /// <summary>Whether it comes later in the tree: where all else is equal, that one is drawn over the other.</summary>
    internal bool IsDrawnAfter(SceneObject other)
    {
        var (one, two) = (this, other);
        var (depth, otherDepth) = (one.CountAbove(), two.CountAbove());
        for (var i = otherDepth; i < depth; i++) one = one.Parent!;
        for (var i = depth; i < otherDepth; i++) two = two.Parent!;
        if (one == two) return depth > otherDepth;
        while (one.Parent != two.Parent) (one, two) = (one.Parent!, two.Parent!);
        return one.Parent is null && one.scene != two.scene ? one.Id > two.Id : one.SiblingIndex > two.SiblingIndex;
    }

    private int CountAbove() => Parent is null ? 0 : 1 + Parent.CountAbove();

    private void Leave()
    {
        if (IsActive) Scenes.Revision++;
        if (Parent is not null)
        {
            Parent.children.Remove(this);
            Parent.Frame?.ChildrenChanged();
        }
        else scene?.Remove(this);
        scene = null;
    }
}
