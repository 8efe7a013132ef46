namespace Engine.Tests.Content;

/// <summary>A plain record, filled in by its constructor.</summary>
public sealed record Biscuit(string Name, float Size = 2);
