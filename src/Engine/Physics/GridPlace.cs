namespace Engine.Physics;

/// <summary>What the grid notes on each collider: its cell, and its neighbours in there.</summary>
internal struct GridPlace
{
    public long Cell;
    public Collider? Previous;
    public Collider? Next;
    public bool IsInside;
    public bool IsWaiting;
}
