namespace Engine.Tests.Content;

/// <summary>A record whose values content passes to the constructor.</summary>
public sealed record Biscuit(string Name, float Size = 2);
