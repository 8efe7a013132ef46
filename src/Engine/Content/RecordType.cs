using System.Collections.Concurrent;
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>The constructor and fields with which content creates a record or another plain class.</summary>
internal sealed class RecordType
{
    private const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, RecordType> Known = new();

    private RecordType(Type type)
    {
        var constructors = type.GetConstructors(Public | BindingFlags.NonPublic)
            .Where(constructor => !IsCopyConstructor(constructor)).ToList();
        // The constructor without parameters, or else the one with most of them.
        Constructor = constructors.Find(constructor => constructor.GetParameters().Length == 0)
            ?? constructors.MaxBy(constructor => constructor.GetParameters().Length);
        Parameters = Constructor?.GetParameters() ?? [];
        var marked = ComponentType.Of(type).SetupFields;
        Fields = marked.Count > 0 ? marked : [.. FindPublicFields(type)];
    }

    /// <summary>The constructor to call; null for a struct without one.</summary>
    public ConstructorInfo? Constructor { get; }

    public IReadOnlyList<ParameterInfo> Parameters { get; }

    /// <summary>The fields marked with <see cref="SetupAttribute"/>, or all public ones if none is marked.</summary>
    public IReadOnlyList<SetupField> Fields { get; }

    public static RecordType Of(Type type) => Known.GetOrAdd(type, static type => new RecordType(type));

    private static bool IsCopyConstructor(ConstructorInfo constructor) =>
        constructor.GetParameters() is [var only] && only.ParameterType == constructor.DeclaringType;

    private static IEnumerable<SetupField> FindPublicFields(Type type)
    {
        for (var level = type; level is not null && level != typeof(object); level = level.BaseType)
        {
            foreach (var field in level.GetFields(Public | BindingFlags.DeclaredOnly))
                if (!field.IsInitOnly) yield return new SetupField(SetupField.ToContentName(field.Name), field);
            foreach (var property in level.GetProperties(Public | BindingFlags.DeclaredOnly))
            {
                if (property.CanWrite && SetupField.FindBackingField(property) is { } field)
                    yield return new SetupField(SetupField.ToContentName(property.Name), field);
            }
        }
    }
}
