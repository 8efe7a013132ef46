using System.Reflection;

namespace Engine.Objects;

/// <summary>A field that content can set on a component, an asset or a record.</summary>
/// <param name="Name">The name in content.</param>
/// <param name="Field">The field that stores the value.</param>
public sealed record SetupField(string Name, FieldInfo Field)
{
    private bool? isNullable;

    public Type Type => Field.FieldType;

    /// <summary>Converts a C# member name to the one in content, which begins with a lower-case letter.</summary>
    public static string ToContentName(string member) => char.ToLowerInvariant(member[0]) + member[1..];

    /// <summary>Returns the backing field of an auto-property, or null.</summary>
    internal static FieldInfo? FindBackingField(PropertyInfo property) =>
        property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic);

    /// <summary>Whether content may leave the field out, because it is nullable or has a default value.</summary>
    public bool IsOptional(object owner) =>
        Type.IsValueType || Field.GetValue(owner) is not null
            || (isNullable ??= new NullabilityInfoContext().Create(Field).WriteState == NullabilityState.Nullable);
}
