namespace Engine.Objects;

/// <summary>
/// Marks a field or property that content sets and copies carry along. In content it goes by its own name.
/// One that is not nullable and has no value of its own must be set.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SetupAttribute : Attribute;
