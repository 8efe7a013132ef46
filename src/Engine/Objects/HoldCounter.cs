namespace Engine.Objects;

/// <summary>
/// Counts the components that keep something locked. The lock ends when the last of them releases its hold.
/// A component also loses its hold when it is disabled, hidden or destroyed, and doesn't regain it when it is enabled again.
/// </summary>
public sealed class HoldCounter
{
    private readonly List<Component> holders = [];

    /// <summary>Raised with true when the first hold is taken, and with false when the last one is released.</summary>
    public event Action<bool>? Changed;

    public bool Any => holders.Count > 0;

    /// <summary>Adds a hold, unless the component is disabled, hidden or destroyed.</summary>
    public void Add(Component holder)
    {
        if (!holder.IsActiveAndEnabled || holders.Contains(holder)) return;
        holders.Add(holder);
        holder.AddHold(this);
        if (holders.Count == 1) Changed.Raise(true);
    }

    public void Remove(Component holder)
    {
        if (holders.Remove(holder) && holders.Count == 0) Changed.Raise(false);
    }
}
