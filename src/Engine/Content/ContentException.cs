namespace Engine.Content;

/// <summary>Something in content is wrong, at a place that can be named.</summary>
public sealed class ContentException(Origin origin, string problem) : Exception($"{origin}: {problem}")
{
    public Origin Origin => origin;

    /// <summary>What is wrong, without the place.</summary>
    public string Problem => problem;
}
