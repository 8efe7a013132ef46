namespace Engine.Objects;

// Activation and destruction.
public sealed partial class SceneObject
{
    private bool isDestroyRequested;

    /// <summary>Destroys the object at the end of the frame; it can be read until then. Further calls have no effect.</summary>
    public void Destroy()
    {
        if (isDestroyRequested || IsDestroyed) return;
        isDestroyRequested = true;
        UpdateDying();
        GameLoop.Destroy(this);
    }

    /// <summary>Activates several trees together: all components are created before the first is enabled.</summary>
    internal static void ActivateAll(IReadOnlyList<SceneObject> trees)
    {
        var waking = new List<Component>();
        foreach (var tree in trees) tree.MarkActive(waking);
        foreach (var component in waking)
            if (component.Object.IsActive) component.Create();
        foreach (var component in waking) component.UpdateRunning();
    }

    internal void ActivateIfDue() => UpdateActive();

    internal void DestroyNow()
    {
        if (IsDestroyed) return;
        DisableAndNotify();
        Detach();
        MarkDestroyed();
    }

    private void UpdateDying()
    {
        var isDying = isDestroyRequested || Parent is { IsDying: true };
        if (isDying == IsDying) return;
        IsDying = isDying;
        foreach (var child in children) child.UpdateDying();
    }

    private void UpdateActive()
    {
        if (IsDestroyed) return;
        var isActive = isSwitchedOn && (Parent?.IsActive ?? scene is { IsLive: true });
        if (isActive == IsActive) return;
        if (isActive) ActivateAll([this]);
        else Deactivate();
    }

    private void MarkActive(List<Component> waking)
    {
        if (!isSwitchedOn) return;
        IsActive = true;
        waking.AddRange(components);
        foreach (var child in children) child.MarkActive(waking);
    }

    private void Deactivate()
    {
        var sleeping = new List<Component>();
        MarkInactive(sleeping);
        foreach (var component in sleeping) component.UpdateRunning();
        foreach (var component in sleeping)
            if (!component.Object.IsActive) component.StopAllRoutines();
    }

    private void MarkInactive(List<Component> sleeping)
    {
        if (!IsActive) return;
        IsActive = false;
        sleeping.AddRange(components);
        foreach (var child in children) child.MarkInactive(sleeping);
    }

    private void DisableAndNotify()
    {
        foreach (var component in components.ToArray()) component.DisableAndNotify();
        // OnDestroyed may have given a child another parent; that child lives on.
        foreach (var child in children.ToArray())
            if (child.Parent == this) child.DisableAndNotify();
    }

    private void MarkDestroyed()
    {
        // Components that were added during OnDestroyed are destroyed as well.
        foreach (var component in components.ToArray()) component.DisableAndNotify();
        IsDestroyed = true;
        IsActive = false;
        foreach (var component in components) component.MarkDestroyed();
        foreach (var child in children) child.MarkDestroyed();
    }
}
