/*
 * Reads by reflection what a class offers the engine and caches it per class, so that the cost
 * falls on the first request. Of is the way in; the private constructor then walks the hierarchy
 * and gathers everything at once. GameLoop sorts components by Steps and Order, and Copies carries
 * over the values of SetupFields.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Objects;

/// <summary>Reflection data of a component or asset class: its steps, set-up fields and operations.</summary>
public sealed class ComponentType
{
    /// <summary>
    /// DeclaredOnly makes each level return just its own members, so private ones of base classes
    /// are found and inherited ones don't come up twice.
    /// </summary>
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, ComponentType> Known = new();

    private ComponentType(Type type)
    {
        // Set first, because GetStepIfOverridden looks up its methods on Type.
        Type = type;
        Order = type.GetCustomAttribute<FrameOrderAttribute>(true)?.Order ?? 0;
        // A class that overrides only OnContactStay gets 16 | 32 = 48, so a test for Contacts
        // finds it too.
        Steps = GetStepIfOverridden("OnFrame", ComponentSteps.Frame) | GetStepIfOverridden("OnLateFrame", ComponentSteps.LateFrame)
            | GetStepIfOverridden("OnPhysicsStep", ComponentSteps.PhysicsStep) | GetStepIfOverridden("OnMoved", ComponentSteps.Moved)
            | GetStepIfOverridden("OnContactEnter", ComponentSteps.Contacts)
            | GetStepIfOverridden("OnContactStay", ComponentSteps.Contacts | ComponentSteps.LastingContacts)
            | GetStepIfOverridden("OnContactExit", ComponentSteps.Contacts);
        SetupFields = [.. GetTypeHierarchy(type).SelectMany(OwnSetupFields)];
        // Base levels come first, so Last picks the most derived method of a name: an override
        // replaces what it overrides, and overloads shrink to one entry.
        Operations = GetTypeHierarchy(type).SelectMany(level => level.GetMethods(Declared))
            .Where(method => method.GetCustomAttribute<OperationAttribute>(true) is not null)
            .GroupBy(method => method.Name).ToDictionary(group => group.Key, group => group.Last());
    }

    public Type Type { get; }

    /// <summary>The set-up fields, those of base classes first.</summary>
    public IReadOnlyList<SetupField> SetupFields { get; }

    /// <summary>The methods that content may call, by name.</summary>
    public IReadOnlyDictionary<string, MethodInfo> Operations { get; }

    internal ComponentSteps Steps { get; }

    internal int Order { get; }

    public static ComponentType Of(Type type) => Known.GetOrAdd(type, static type => new ComponentType(type));

    private static IEnumerable<Type> GetTypeHierarchy(Type? type)
    {
        var hierarchy = new Stack<Type>();
        // Pushed from the class upwards and read from the top: for C, derived from B, derived from
        // A, the result is A, B, C.
        for (; type is not null && type != typeof(object); type = type.BaseType) hierarchy.Push(type);
        return hierarchy;
    }

    private static IEnumerable<SetupField> OwnSetupFields(Type level)
    {
        foreach (var field in level.GetFields(Declared))
        {
            if (field.GetCustomAttribute<SetupAttribute>() is not null) yield return new SetupField(field.Name, field);
        }
        foreach (var property in level.GetProperties(Declared))
        {
            if (property.GetCustomAttribute<SetupAttribute>() is null) continue;
            // This throws while the constructor collects the fields, so Of fails and caches
            // nothing for the class.
            var field = SetupField.FindBackingField(property)
                ?? throw new InvalidOperationException(
                    $"{level.Name}.{property.Name}: [Setup] needs a field or an auto-property");
            yield return new SetupField(SetupField.ToContentName(property.Name), field);
        }
    }

    /// <summary>
    /// The lookup finds the most derived version, which Component declares if no class overrides
    /// it. If B overrides OnFrame and C derives from B, C's lookup ends at B, so C gets the step as
    /// well.
    /// </summary>
    private ComponentSteps GetStepIfOverridden(string method, ComponentSteps step) =>
        Type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic)?.DeclaringType is { } owner && owner != typeof(Component)
            ? step
            : ComponentSteps.None;
}
