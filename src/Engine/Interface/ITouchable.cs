namespace Engine.Interface;

/// <summary>A drawn part of the interface, which can catch the pointer.</summary>
internal interface ITouchable
{
    bool CatchesPointer { get; }
}
