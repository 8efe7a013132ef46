namespace Engine.Drawing;

/// <summary>Draws its object and everything below it in the tree as one, so that nothing can appear between a doll and its hat.</summary>
public class SortingGroup : Layered
{
    /// <summary>
    /// Whether everything below is drawn in the order of the tree, parents before children, as on the interface. An item with a layer
    /// of its own, such as a doll shown on a button, then leaves the group and is sorted beside it.
    /// </summary>
    protected internal virtual bool IsInTreeOrder => false;

    /// <summary>Whether a disabled group hides everything below it. Otherwise its members are then sorted one by one.</summary>
    protected internal virtual bool HidesAllWhenDisabled => false;

    /// <summary>Whether it belongs to the interface and not to the world.</summary>
    protected internal virtual bool IsInterface => false;

    internal DrawList Members { get; } = new();
}
