namespace Engine.Objects;

/// <summary>Marks a method that content may call, for example from buttons, reactions and clips.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OperationAttribute : Attribute;
