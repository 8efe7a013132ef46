/*
 * Copies a scene object with everything below it in two passes. Outline first creates all objects
 * and components and notes each pair in twins; CopyTree then fills the set-up fields through
 * CopyValue, which swaps references for their twins. Because the outline is complete by then, a
 * field can refer to any place in the tree, even a later one. An instance serves a single copy,
 * while the reflection caches are static. Make also attaches, places and wakes the result;
 * MakeDetached leaves that out.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Objects;

/// <summary>
/// Copies object trees with their set-up values; all other state starts afresh.
/// References within the tree point to the copies, while assets and objects outside the tree are shared.
/// </summary>
internal sealed class Copies(Predicate<Component>? keeps = null)
{
    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, bool> Plain = new();
    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, FieldInfo[]> Fields = new();

    /// <summary>
    /// Keys are compared by identity, so two records that count as equal still get a copy each.
    /// </summary>
    private readonly Dictionary<object, object?> twins = new(ReferenceEqualityComparer.Instance); // null for components that are left out
    private readonly List<(Component From, Component To)> components = [];

    public static SceneObject Make(SceneObject source, SceneObject? parent, Vector3? position)
    {
        var copy = new Copies().CopyTree(source);
        if (parent is null) copy.Settle(Scenes.Active);
        else copy.Hang(parent);
        if (position is { } place) copy.Position = place;
        // Waking comes last, so that whatever it starts finds the field values, the parent and the
        // position in place.
        copy.WakeIfDue();
        return copy;
    }

    /// <summary>Returns a detached, inactive copy, which content builds scenes from.</summary>
    /// <param name="keeps">Selects the components to copy; null copies all.</param>
    public static SceneObject MakeDetached(SceneObject source, Predicate<Component>? keeps = null) => new Copies(keeps).CopyTree(source);

    private SceneObject CopyTree(SceneObject source)
    {
        var copy = Outline(source, null);
        // Both components have exactly the same class, so the field list of one fits the other.
        foreach (var (from, to) in components)
            foreach (var field in from.Type.SetupFields) field.Field.SetValue(to, CopyValue(field.Field.GetValue(from)));
        return copy;
    }

    private SceneObject Outline(SceneObject source, SceneObject? parent)
    {
        var copy = parent is null ? SceneObject.Detached(source.Name) : new SceneObject(source.Name, parent);
        twins[source] = copy;
        copy.TakePlaceOf(source);
        foreach (var from in source.Components)
        {
            if (keeps?.Invoke(from) == false)
            {
                // The null entry turns references to this component into null; without an entry,
                // CopyValue would take it for an outside object and share the source's component.
                twins[from] = null;
                continue;
            }
            // Needs a parameterless constructor. It runs here, so state that isn't set up begins
            // with its initial values.
            var to = (Component)Activator.CreateInstance(from.GetType())!;
            to.Enabled = from.Enabled;
            copy.Add(to);
            twins[from] = to;
            components.Add((from, to));
        }
        foreach (var child in source.Children) Outline(child, copy);
        return copy;
    }

    private object? CopyValue(object? value)
    {
        if (value is null || IsPlain(value.GetType())) return value;
        if (twins.TryGetValue(value, out var twin)) return twin;
        // Objects and components that reach this point have no twin, so they lie outside the tree
        // and are shared. Arrays must be tested before IList, which they implement too, as
        // CopyList can't create or extend them. Arrays, maps and lists aren't entered in twins:
        // two fields that share a list get one each.
        return value switch
        {
            SceneObject or Component => value,
            Array array => CopyArray(array),
            IDictionary map => CopyMap(map),
            IList list => CopyList(list),
            _ => CopyRecord(value),
        };
    }

    private Array CopyArray(Array array)
    {
        var copy = (Array)array.Clone();
        // The loop below uses a single index, so arrays of higher rank stay shallow clones and
        // share their elements.
        if (copy.Rank > 1) return copy;
        for (var i = 0; i < copy.Length; i++) copy.SetValue(CopyValue(array.GetValue(i)), i);
        return copy;
    }

    private IDictionary CopyMap(IDictionary map)
    {
        var copy = (IDictionary)Activator.CreateInstance(map.GetType())!;
        foreach (DictionaryEntry entry in map) copy[CopyValue(entry.Key)!] = CopyValue(entry.Value);
        return copy;
    }

    private IList CopyList(IList list)
    {
        var copy = (IList)Activator.CreateInstance(list.GetType())!;
        // A left-out component stays in the list as null, so positions hold: [a, b, c] without b
        // becomes [copy of a, null, copy of c].
        foreach (var item in list) copy.Add(CopyValue(item));
        return copy;
    }

    private object CopyRecord(object record)
    {
        // No constructor runs, so a record needs no parameterless one; the loop below sets the
        // instance fields, private and inherited ones included.
        var copy = RuntimeHelpers.GetUninitializedObject(record.GetType());
        // Entered before its fields are copied, so that a record that leads back to itself finds
        // its copy instead of recursing forever. A boxed struct has no identity worth keeping.
        if (!record.GetType().IsValueType) twins[record] = copy;
        foreach (var field in Fields.GetOrAdd(record.GetType(), AllFields)) field.SetValue(copy, CopyValue(field.GetValue(record)));
        return copy;
    }

    /// <summary>Whether copies can share the value: numbers, strings, assets, delegates, and structs of nothing but these.</summary>
    private static bool IsPlain(Type type) => Plain.GetOrAdd(type, static type =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || typeof(Asset).IsAssignableFrom(type)
        || typeof(Delegate).IsAssignableFrom(type) || typeof(MemberInfo).IsAssignableFrom(type)
        || (type.IsValueType && AllFields(type).All(field => field.FieldType != type && IsPlain(field.FieldType))));

    private static FieldInfo[] AllFields(Type type)
    {
        var fields = new List<FieldInfo>();
        // Reflection on a derived class doesn't return the private fields of its bases, hence the
        // walk level by level.
        for (var level = type; level is not null && level != typeof(object); level = level.BaseType)
            fields.AddRange(level.GetFields(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly));
        return [.. fields];
    }
}
