namespace Engine.Objects;

/// <summary>
/// Marks a static field that depends only on the program and its files. It isn't reset when another game begins in the same process.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class SameForEveryGameAttribute : Attribute;
