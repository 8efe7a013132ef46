namespace Engine.Content;

/// <summary>A component or an operation that concerns files, the web or grown-ups. Only the game's own content may use it, not a pack that was fetched.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class NotForPacksAttribute : Attribute;
