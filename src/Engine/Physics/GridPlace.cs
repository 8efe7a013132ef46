namespace Engine.Physics;

/// <summary>What is noted on each collider: its grid, its cell, and its neighbours in there.</summary>
internal struct GridPlace
{
    public Grid? Grid;
    public long Cell;
    public Collider? Previous;
    public Collider? Next;
    public bool IsWaiting;
}
