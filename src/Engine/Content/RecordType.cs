using System.Collections.Concurrent;
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>How content fills in a plain record: by its constructor's parameters, then by its fields and properties.</summary>
internal sealed class RecordType
{
    private const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, RecordType> Known = new();

    private RecordType(Type type)
    {
        var constructors = type.GetConstructors(Public | BindingFlags.NonPublic).Where(constructor => constructor.GetParameters() is not [var only] || only.ParameterType != type).ToList();
        // One without parameters is enough; else the one that asks for most.
        Constructor = constructors.Find(constructor => constructor.GetParameters().Length == 0)
            ?? (type.IsValueType && constructors.Count == 0 ? null : constructors.MaxBy(constructor => constructor.GetParameters().Length));
        Parameters = Constructor?.GetParameters() ?? [];
        var marked = ComponentType.Of(type).SetupFields;
        Fields = marked.Count > 0 ? marked : [.. PublicFields(type)];
    }

    /// <summary>None for a plain struct.</summary>
    public ConstructorInfo? Constructor { get; }

    public IReadOnlyList<ParameterInfo> Parameters { get; }

    /// <summary>Those that are marked as set-up; all public ones if none is.</summary>
    public IReadOnlyList<SetupField> Fields { get; }

    public static RecordType Of(Type type) => Known.GetOrAdd(type, static type => new RecordType(type));

    private static IEnumerable<SetupField> PublicFields(Type type)
    {
        for (var level = type; level is not null && level != typeof(object); level = level.BaseType)
        {
            foreach (var field in level.GetFields(Public | BindingFlags.DeclaredOnly))
                if (!field.IsInitOnly) yield return new SetupField(SetupField.NameOf(field.Name), field);
            foreach (var property in level.GetProperties(Public | BindingFlags.DeclaredOnly))
            {
                if (property.CanWrite && SetupField.Behind(property) is { } field) yield return new SetupField(SetupField.NameOf(property.Name), field);
            }
        }
    }
}
