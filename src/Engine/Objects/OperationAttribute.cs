namespace Engine.Objects;

/// <summary>Marks a method that content may call, from buttons, reactions and clips. Nothing else can be called.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OperationAttribute : Attribute;
