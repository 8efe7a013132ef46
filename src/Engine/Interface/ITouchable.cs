namespace Engine.Interface;

/// <summary>Drawn on the interface, and so in the way of a finger, unless it lets it through.</summary>
internal interface ITouchable
{
    bool CatchesPointer { get; }
}
