namespace Engine.Objects;

/// <summary>
/// Who keeps something shut. It is free again when the last of them has let go, in whatever order they came.
/// Who is disabled, hidden or destroyed lets go for good, and who already is can't take hold.
/// </summary>
public sealed class Holds
{
    private readonly List<Component> holders = [];

    /// <summary>The first took hold (true), or the last let go (false).</summary>
    public event Action<bool>? Changed;

    public bool Any => holders.Count > 0;

    public void Add(Component holder)
    {
        if (!holder.IsActiveAndEnabled || holders.Contains(holder)) return;
        holders.Add(holder);
        holder.Keep(this);
        if (holders.Count == 1) Changed.Raise(true);
    }

    public void Remove(Component holder)
    {
        if (holders.Remove(holder) && holders.Count == 0) Changed.Raise(false);
    }

    public bool IsHeldBy(Component holder) => holders.Contains(holder);
}
