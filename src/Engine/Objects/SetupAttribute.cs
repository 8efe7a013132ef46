namespace Engine.Objects;

/// <summary>
/// Marks a field or property that content can set by its name, and that is copied with the component.
/// Content has to set it unless it is nullable or has a default value.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SetupAttribute : Attribute;
