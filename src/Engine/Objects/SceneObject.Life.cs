/*
 * Derives whether an object is active from its own switch and its parent or scene, and destroys
 * trees in two stages. Each change first marks the whole tree and only then calls the components,
 * so that their code sees a consistent state. Destroy only marks the tree and hands it to the game
 * loop; DestroyNow notifies the components, detaches the object and marks the rest as destroyed.
 */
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
        UpdateBeingDestroyed();
        GameLoop.Destroy(this);
    }

    /// <summary>Activates several trees together: all components are created before the first is enabled.</summary>
    internal static void ActivateAll(IReadOnlyList<SceneObject> trees)
    {
        var activated = new List<Component>();
        foreach (var tree in trees) tree.MarkActive(activated);
        // MarkActive has set all these objects active, so the check matters only when an earlier
        // Create has switched one off again.
        foreach (var component in activated)
            if (component.Object.IsActive) component.Create();
        foreach (var component in activated) component.UpdateRunning();
    }

    internal void ActivateIfDue() => UpdateActive();

    internal void DestroyNow()
    {
        if (IsDestroyed) return;
        DisableAndNotify();
        Detach();
        MarkDestroyed();
    }

    private void UpdateBeingDestroyed()
    {
        // Computed afresh, so a child that was marked only through its parent loses the mark when
        // this runs under another parent.
        var isBeingDestroyed = isDestroyRequested || Parent is { IsBeingDestroyed: true };
        if (isBeingDestroyed == IsBeingDestroyed) return;
        IsBeingDestroyed = isBeingDestroyed;
        foreach (var child in children) child.UpdateBeingDestroyed();
    }

    private void UpdateActive()
    {
        if (IsDestroyed) return;
        // A root needs a live scene; with neither parent nor scene the object stays inactive, even
        // if switched on.
        var isActive = isSwitchedOn && (Parent?.IsActive ?? scene is { IsLive: true });
        if (isActive == IsActive) return;
        if (isActive) ActivateAll([this]);
        else Deactivate();
    }

    private void MarkActive(List<Component> activated)
    {
        if (!isSwitchedOn) return;
        IsActive = true;
        activated.AddRange(components);
        foreach (var child in children) child.MarkActive(activated);
    }

    private void Deactivate()
    {
        var deactivated = new List<Component>();
        MarkInactive(deactivated);
        foreach (var component in deactivated) component.UpdateRunning();
        // Checked again, because UpdateRunning may have reactivated an object, whose routines must
        // then go on.
        foreach (var component in deactivated)
            if (!component.Object.IsActive) component.StopAllRoutines();
    }

    private void MarkInactive(List<Component> deactivated)
    {
        // Nothing below an inactive object is active, so the descent can end here.
        if (!IsActive) return;
        IsActive = false;
        deactivated.AddRange(components);
        foreach (var child in children) child.MarkInactive(deactivated);
    }

    private void DisableAndNotify()
    {
        // Iterates over a snapshot, because the notified code may add or remove components.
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
