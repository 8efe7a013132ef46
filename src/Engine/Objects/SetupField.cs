using System.Reflection;

namespace Engine.Objects;

/// <summary>One value that content can set on a component, an asset or a plain record.</summary>
/// <param name="Name">The name that content uses.</param>
/// <param name="Field">Where the value is kept.</param>
public sealed record SetupField(string Name, FieldInfo Field)
{
    private bool? isNullable;

    public Type Type => Field.FieldType;

    /// <summary>What content calls a member: its own name, with a small letter.</summary>
    public static string NameOf(string member) => char.ToLowerInvariant(member[0]) + member[1..];

    /// <summary>Where a property keeps its value; nothing if it has none of its own.</summary>
    internal static FieldInfo? Behind(PropertyInfo property) =>
        property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic);

    /// <summary>Content may leave it out: it is nullable, or the class gives it a value of its own.</summary>
    public bool IsOptional(object owner) =>
        Type.IsValueType || Field.GetValue(owner) is not null || (isNullable ??= new NullabilityInfoContext().Create(Field).WriteState == NullabilityState.Nullable);
}
