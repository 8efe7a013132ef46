namespace Engine.Objects;

/// <summary>
/// The components that keep something locked until the last of them releases it.
/// A component that is disabled, hidden or destroyed releases it for good, and can't lock it meanwhile.
/// </summary>
public sealed class HoldCounter
{
    private readonly List<Component> holders = [];

    /// <summary>Raised with true when the first hold is taken, and with false when the last one is released.</summary>
    public event Action<bool>? Changed;

    public bool Any => holders.Count > 0;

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

    public bool IsHeldBy(Component holder) => holders.Contains(holder);
}
