namespace Engine.Physics;

/// <summary>A collider's entry in a grid: its cell, the previous and next collider there, and whether it has to be updated.</summary>
internal struct GridEntry
{
    public Grid? Grid;
    public long Cell;
    public Collider? Previous;
    public Collider? Next;
    public bool IsWaiting;
}
