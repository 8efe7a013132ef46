namespace Engine.Drawing;

/// <summary>Draws everything below it as one, at its own place in the order: nothing else can come between a doll and her hat.</summary>
public class SortingGroup : Layered
{
    /// <summary>
    /// Whether all below is drawn as it stands in the tree, parents before children, as in an interface. What names a layer of its own
    /// (a doll shown on a button) then leaves the group and is ordered beside it.
    /// </summary>
    protected internal virtual bool IsInTreeOrder => false;

    /// <summary>Whether nothing below is drawn while the group is disabled; otherwise all is then ordered singly.</summary>
    protected internal virtual bool HidesAllWhenDisabled => false;

    /// <summary>Whether it tells the player something and is no part of the world.</summary>
    protected internal virtual bool IsInterface => false;

    internal Lineup Members { get; } = new();
}
