namespace Engine.Content;

/// <summary>A value in a content file. Immutable, so that any thread can read it and merged objects can share it.</summary>
public abstract record Node(Origin Origin)
{
    /// <summary>Returns a description for messages, such as "a list".</summary>
    public abstract string Describe();
}
