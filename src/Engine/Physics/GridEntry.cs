namespace Engine.Physics;

/// <summary>A collider's entry in a grid: its cell, and the previous and next collider in that cell.</summary>
internal struct GridEntry
{
    public Grid? Grid;
    public long Cell;
    public Collider? Previous;
    public Collider? Next;
    public bool IsWaiting;
}
