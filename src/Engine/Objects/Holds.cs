namespace Engine.Objects;

/// <summary>Who keeps something shut. It is free again when the last of them has let go, is hidden or gone, in whatever order they came.</summary>
public sealed class Holds
{
    private readonly List<Component> holders = [];

    public bool Any => holders.Exists(static holder => holder.IsActiveAndEnabled);

    public void Add(Component holder)
    {
        holders.RemoveGone();
        if (!holders.Contains(holder)) holders.Add(holder);
    }

    public void Remove(Component holder) => holders.Remove(holder);
}
