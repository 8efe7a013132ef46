namespace Engine.Content;

/// <summary>A value of a content file. It never changes, so any thread may read it and merged trees share what they have in common.</summary>
public abstract record Node(Origin Origin)
{
    /// <summary>What it is, in the words of messages.</summary>
    public abstract string Describe();
}
