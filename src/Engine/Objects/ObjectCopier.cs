/*
 * Copies a tree in two passes: the first creates the objects and components and notes which copy
 * belongs to which source, the second fills the components' set-up fields. As all pairs are known
 * before any field is read, a reference to any part of the tree finds its copy, whatever the
 * order. The instance holds the state of one copy, so each call makes a new copier; only the
 * reflection caches are shared.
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
internal sealed class ObjectCopier(Predicate<Component>? shouldCopy = null)
{
    /// <summary>
    /// Concurrent, because detached copies may be made on several threads at once.
    /// </summary>
    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, bool> Shareable = new();
    [SameForEveryGame] private static readonly ConcurrentDictionary<Type, FieldInfo[]> Fields = new();

    /// <summary>
    /// Keyed by identity, so that two equal but separate records keep separate copies.
    /// </summary>
    private readonly Dictionary<object, object?> copies = new(ReferenceEqualityComparer.Instance); // null for components that are left out
    private readonly List<(Component From, Component To)> components = [];

    public static SceneObject Make(SceneObject source, SceneObject? parent, Vector3? position)
    {
        var copy = new ObjectCopier().CopyTree(source);
        if (parent is null) copy.AddToScene(Scenes.Active);
        else copy.AddToParent(parent);
        // Must follow the choice of parent, since the setter converts world to local coordinates
        // through it: under an unturned, unscaled parent at x = 10, a place at x = 12 gives a
        // local x of 2. It comes before the activation, so that components are created at the
        // final place.
        if (position is { } place) copy.Position = place;
        copy.ActivateIfDue();
        return copy;
    }

    /// <summary>Returns a detached copy, which stays inactive until it is added to a scene. May be called from any thread.</summary>
    /// <param name="shouldCopy">Selects the components to copy; null copies all.</param>
    public static SceneObject MakeDetached(SceneObject source, Predicate<Component>? shouldCopy = null) =>
        new ObjectCopier(shouldCopy).CopyTree(source);

    private SceneObject CopyTree(SceneObject source)
    {
        var copy = CreateObjects(source, null);
        foreach (var (from, to) in components)
            foreach (var field in from.Type.SetupFields) field.Field.SetValue(to, CopyValue(field.Field.GetValue(from)));
        return copy;
    }

    private SceneObject CreateObjects(SceneObject source, SceneObject? parent)
    {
        var copy = parent is null ? SceneObject.Detached(source.Name) : new SceneObject(source.Name, parent);
        copies[source] = copy;
        copy.CopyTransformFrom(source);
        foreach (var from in source.Components)
        {
            if (shouldCopy?.Invoke(from) == false)
            {
                // Unlike a missing entry, which makes CopyValue share the original, a null entry
                // turns references to this component into null.
                copies[from] = null;
                continue;
            }
            var to = (Component)Activator.CreateInstance(from.GetType())!;
            to.Enabled = from.Enabled;
            copy.Add(to);
            copies[from] = to;
            components.Add((from, to));
        }
        foreach (var child in source.Children) CreateObjects(child, copy);
        return copy;
    }

    private object? CopyValue(object? value)
    {
        if (value is null || IsShareable(value.GetType())) return value;
        if (copies.TryGetValue(value, out var copy)) return copy;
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
        // SetValue with one index needs rank one, so arrays of more dimensions stay shallow clones
        // that share their elements.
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
        // A left-out component becomes a null item: [A, B] without B gives the copy of A and null,
        // so indices stay the same.
        foreach (var item in list) copy.Add(CopyValue(item));
        return copy;
    }

    private object CopyRecord(object record)
    {
        // No constructor runs, so the type needs no parameterless one; the loop below sets the
        // instance fields instead.
        var copy = RuntimeHelpers.GetUninitializedObject(record.GetType());
        // Entered before the fields are read, so that a cycle from A to B and back ends at this
        // copy instead of recursing forever.
        if (!record.GetType().IsValueType) copies[record] = copy;
        foreach (var field in Fields.GetOrAdd(record.GetType(), GetAllFields)) field.SetValue(copy, CopyValue(field.GetValue(record)));
        return copy;
    }

    /// <summary>Whether copies can share the value: numbers, strings, assets, delegates, and structs of nothing but these.</summary>
    private static bool IsShareable(Type type) => Shareable.GetOrAdd(type, static type =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || typeof(Asset).IsAssignableFrom(type)
        || typeof(Delegate).IsAssignableFrom(type) || typeof(MemberInfo).IsAssignableFrom(type)
        || (type.IsValueType && GetAllFields(type).All(field => field.FieldType != type && IsShareable(field.FieldType))));

    /// <summary>
    /// GetFields on a derived type omits the private fields of its base classes, so each level is
    /// asked for its own.
    /// </summary>
    private static FieldInfo[] GetAllFields(Type type)
    {
        var fields = new List<FieldInfo>();
        for (var level = type; level is not null && level != typeof(object); level = level.BaseType)
        {
            fields.AddRange(level.GetFields(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly));
        }
        return [.. fields];
    }
}
