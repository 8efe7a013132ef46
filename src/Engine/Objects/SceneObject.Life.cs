namespace Engine.Objects;

// Activation and destruction.
public sealed partial class SceneObject
{
    private bool isDoomed;

    /// <summary>Destroys the object at the end of the frame; it can be read until then. Further calls have no effect.</summary>
    public void Destroy()
    {
        if (isDoomed || IsGone) return;
        isDoomed = true;
        UpdateDying();
        GameLoop.Destroy(this);
    }

    /// <summary>Activates several trees together: all components are created before the first is enabled.</summary>
    internal static void Wake(IReadOnlyList<SceneObject> trees)
    {
        var waking = new List<Component>();
        foreach (var tree in trees) tree.MarkActive(waking);
        foreach (var component in waking)
            if (component.Object.IsActive) component.Create();
        foreach (var component in waking) component.UpdateRunning();
    }

    internal void WakeIfDue() => UpdateActive();

    internal void Bury()
    {
        if (IsGone) return;
        SayGoodbye();
        Leave();
        Vanish();
    }

    private void UpdateDying()
    {
        var isDying = isDoomed || Parent is { IsDying: true };
        if (isDying == IsDying) return;
        IsDying = isDying;
        foreach (var child in children) child.UpdateDying();
    }

    private void UpdateActive()
    {
        if (IsGone) return;
        var isActive = isSwitchedOn && (Parent?.IsActive ?? scene is { IsLive: true });
        if (isActive == IsActive) return;
        if (isActive) Wake([this]);
        else Sleep();
    }

    private void MarkActive(List<Component> waking)
    {
        if (!isSwitchedOn) return;
        IsActive = true;
        waking.AddRange(components);
        foreach (var child in children) child.MarkActive(waking);
    }

    private void Sleep()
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

    private void SayGoodbye()
    {
        foreach (var component in components.ToArray()) component.SayGoodbye();
        // OnDestroyed may have given a child another parent; that child lives on.
        foreach (var child in children.ToArray())
            if (child.Parent == this) child.SayGoodbye();
    }

    private void Vanish()
    {
        // Components that were added during OnDestroyed are destroyed as well.
        foreach (var component in components.ToArray()) component.SayGoodbye();
        IsGone = true;
        IsActive = false;
        foreach (var component in components) component.Vanish();
        foreach (var child in children) child.Vanish();
    }
}
