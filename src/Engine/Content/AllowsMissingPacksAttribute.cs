namespace Engine.Content;

/// <summary>
/// Marks an asset class whose references may belong to packs that aren't downloaded yet.
/// Only the content check, which sees all packs, reports those that don't exist.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AllowsMissingPacksAttribute : Attribute;
