/*
 * Takes a snapshot of static state by reflection and can put it back repeatedly. The constructor
 * reads the static fields, then follows their references through the stack of unread objects,
 * recording the fields of objects and copies of arrays. CanChange decides how far that search
 * goes. Restore writes the recorded values back into the same objects, so references between them
 * stay valid.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// Saves and restores the static fields of some assemblies, with the contents of events, collections and the assemblies' own objects.
/// Left out are generic classes, thread-static fields, those with a <see cref="SameForEveryGameAttribute"/>,
/// and the contents of other libraries' objects.
/// </summary>
internal sealed class StaticState
{
    private const BindingFlags StaticFields =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const BindingFlags InstanceFields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Assembly, StaticState> InitialStates = [];

    private readonly Assembly[] assemblies;
    private readonly List<(FieldInfo Field, object? Value)> statics = [];
    private readonly List<(object Thing, FieldInfo[] Fields, object?[] Values)> things = [];
    private readonly List<(Array Array, Array Copy)> arrays = [];
    /// <summary>
    /// Compares by identity: two equal objects are both captured, and cycles of references end.
    /// </summary>
    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<object> unread = [];
    private readonly Dictionary<Type, FieldInfo[]> fieldsOf = [];

    public StaticState(params IEnumerable<Assembly> assemblies)
    {
        this.assemblies = [.. assemblies.Distinct()];
        // This class is left out because restoring InitialStates to its contents during the
        // capture would drop the snapshot being taken.
        foreach (var type in this.assemblies.SelectMany(assembly => assembly.GetTypes()))
            if (!type.ContainsGenericParameters && !type.Name.StartsWith('<') && type != typeof(StaticState)) CaptureStatics(type);
        while (unread.TryPop(out var thing)) CaptureContents(thing);
    }

    /// <summary>Returns the state of the engine and of the game's assembly before the first game began.</summary>
    public static StaticState GetInitialState(IGame game)
    {
        var gameAssembly = game.GetType().Assembly;
        // The first call for an assembly takes the snapshot, so it must come before that game
        // changes anything.
        if (!InitialStates.TryGetValue(gameAssembly, out var state))
            InitialStates[gameAssembly] = state = new StaticState(typeof(StaticState).Assembly, gameAssembly);
        return state;
    }

    public void Restore()
    {
        foreach (var (field, value) in statics) field.SetValue(null, value);
        // Replacing a list's fields also undoes its growth: if a fifth item moved it from an array
        // of 4 to one of 8, it gets back the old array and the count 4.
        foreach (var (thing, fields, values) in things)
            for (var i = 0; i < fields.Length; i++) fields[i].SetValue(thing, values[i]);
        foreach (var (array, copy) in arrays) Array.Copy(copy, array, copy.Length);
    }

    private void CaptureStatics(Type type)
    {
        var fields = type.GetFields(StaticFields).Where(static field =>
            !field.IsLiteral && IsReadable(field) && !field.IsDefined(typeof(ThreadStaticAttribute))
            && !field.IsDefined(typeof(SameForEveryGameAttribute))).ToArray();
        if (fields.Length == 0) return;
        // Runs the static initializers first, so that their results are captured as the initial
        // values.
        RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var field in fields)
        {
            var value = field.GetValue(null);
            // Reflection can't set a readonly static field once its class is initialized, but the
            // contents of its object are still captured below.
            if (!field.IsInitOnly) statics.Add((field, value));
            QueueContents(value);
        }
    }

    /// <summary>Queues the objects behind a value whose contents can change.</summary>
    private void QueueContents(object? value)
    {
        if (value is null || !CanChange(value.GetType())) return;
        // A struct arrives as a boxed copy and is restored with whatever holds it, so only the
        // objects its fields refer to are queued.
        if (!value.GetType().IsValueType) unread.Push(value);
        else foreach (var field in GetFields(value.GetType())) QueueContents(field.GetValue(value));
    }

    private void CaptureContents(object thing)
    {
        if (!seen.Add(thing)) return;
        if (thing is Array array)
        {
            // The copy is shallow; items that can change are queued and captured on their own.
            arrays.Add((array, (Array)array.Clone()));
            if (CanChange(array.GetType().GetElementType()!))
                foreach (var item in array) QueueContents(item);
            return;
        }
        var fields = GetFields(thing.GetType());
        var values = fields.Select(field => field.GetValue(thing)).ToArray();
        things.Add((thing, fields, values));
        foreach (var value in values) QueueContents(value);
    }

    private bool CanChange(Type type)
    {
        // Primitives must be refused before the test for value types: an int has a field of type
        // int, so QueueContents would never end. Delegates are immutable, so putting back the old
        // reference restores an event.
        if (type.IsPrimitive || type.IsEnum || typeof(Delegate).IsAssignableFrom(type)) return false;
        return type.IsArray || type.IsInterface || type.IsValueType || type == typeof(object) || type == typeof(StringBuilder)
            || assemblies.Contains(type.Assembly) || type.Namespace?.StartsWith("System.Collections", StringComparison.Ordinal) == true;
    }

    private FieldInfo[] GetFields(Type type)
    {
        if (fieldsOf.TryGetValue(type, out var known)) return known;
        var fields = new List<FieldInfo>();
        // Reflection doesn't return the private fields of base classes for a derived type, so each
        // level is asked for its own.
        for (var level = type; level is not null; level = level.BaseType)
            fields.AddRange(level.GetFields(InstanceFields).Where(IsReadable));
        return fieldsOf[type] = [.. fields];
    }

    private static bool IsReadable(FieldInfo field) =>
        field.FieldType is { IsPointer: false, IsFunctionPointer: false, IsByRefLike: false };
}
