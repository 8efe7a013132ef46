using System.Reflection;

namespace Engine.Objects;

/// <summary>One value that content can set on a component, an asset or a plain record.</summary>
/// <param name="Name">The name that content uses.</param>
/// <param name="Field">Where the value is kept.</param>
public sealed record SetupField(string Name, FieldInfo Field)
{
    public Type Type => Field.FieldType;

    private bool? isNullable;

    /// <summary>Content may leave it out: it is nullable, or the class gives it a value of its own.</summary>
    public bool IsOptional(object owner) =>
        Type.IsValueType || Field.GetValue(owner) is not null || (isNullable ??= new NullabilityInfoContext().Create(Field).WriteState == NullabilityState.Nullable);
}
