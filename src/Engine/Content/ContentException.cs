namespace Engine.Content;

/// <summary>An error in content, with its file and line.</summary>
public sealed class ContentException(Origin origin, string problem) : Exception($"{origin}: {problem}")
{
    public Origin Origin => origin;

    /// <summary>The message without file and line.</summary>
    public string Problem => problem;
}
