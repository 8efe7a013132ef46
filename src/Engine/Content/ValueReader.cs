/*
 * Converts parsed nodes to values of a requested .NET type by reflection. Read picks a conversion
 * function by type and keeps it for later calls; the functions for lists, maps and records pass
 * their elements back to TryRead, so nested content is read recursively. A node that doesn't fit
 * raises a ContentException, which the nearest TryRead reports, so one bad element is dropped
 * while its neighbours are still read. The context travels unchanged through the recursion and
 * supplies the key and the object from which references are searched.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Converts nodes of content files to the types of set-up fields.</summary>
internal sealed class ValueReader(Library library, ContentErrors errors)
{
    private delegate object? ReadFunction(Node node, ReadContext context);

    /// <summary>
    /// Open generic types, compared with the definition of the requested type. List&lt;T&gt; is
    /// created for each entry here, so an entry that List&lt;T&gt; doesn't implement would produce
    /// a value that can't be assigned to its field. The same holds for Dictionary and HashSet with
    /// the two arrays below.
    /// </summary>
    private static readonly Type[] ListTypes =
    [
        typeof(List<>), typeof(IList<>), typeof(ICollection<>), typeof(IEnumerable<>),
        typeof(IReadOnlyList<>), typeof(IReadOnlyCollection<>)
    ];
    private static readonly Type[] MapTypes = [typeof(Dictionary<,>), typeof(IDictionary<,>), typeof(IReadOnlyDictionary<,>)];
    private static readonly Type[] SetTypes = [typeof(HashSet<>), typeof(ISet<>), typeof(IReadOnlySet<>)];

    /// <summary>
    /// The functions outlive the call that created them, so they may capture the type but no node
    /// or context; those come as arguments.
    /// </summary>
    private readonly ConcurrentDictionary<Type, ReadFunction> readFunctions = new();

    /// <summary>Sets fields by name. Values that can't be read are reported, and their fields stay unchanged.</summary>
    /// <param name="alsoKnown">Further names that are allowed and handled by the caller.</param>
    public void Fill(
        object target, IReadOnlyList<SetupField> fields, MapNode values, ReadContext context, params ReadOnlySpan<string> alsoKnown)
    {
        foreach (var (name, node) in values.Entries)
        {
            if (fields.FirstOrDefault(field => field.Name == name) is { } field)
            {
                if (TryRead(node, field.Type, context, out var value)) field.Field.SetValue(target, value);
            }
            else if (!alsoKnown.Contains(name)) ReportUnknown(target.GetType(), name, node, fields.Select(known => known.Name));
        }
        // Only the presence of the name counts. A field whose value was given but couldn't be read
        // has been reported by TryRead and isn't reported again as missing.
        foreach (var field in fields)
            if (!field.IsOptional(target) && !values.Entries.ContainsKey(field.Name))
                errors.Report(values.Origin, $"{target.GetType().Name} needs \"{field.Name}\"");
    }

    /// <summary>Reads a value, or reports the error and returns false.</summary>
    public bool TryRead(Node node, Type type, ReadContext context, out object? value)
    {
        value = null;
        try
        {
            value = Read(node, type, context);
            return true;
        }
        catch (ContentException fault)
        {
            errors.Report(fault);
            return false;
        }
    }

    /// <exception cref="ContentException">The node can't be converted to this type.</exception>
    public object? Read(Node node, Type type, ReadContext context)
    {
        // Null is accepted for reference types and Nullable, whatever conversion the type has, so
        // a list field given null becomes null and not an empty list. For other value types the
        // null node goes on to the conversion function.
        if (node is ValueNode { Value: null } && (!type.IsValueType || Nullable.GetUnderlyingType(type) is not null)) return null;
        return readFunctions.GetOrAdd(type, FindReadFunction)(node, context);
    }

    /// <summary>
    /// The order of the tests matters: the first match wins, and the later ones are broader.
    /// Generic types come before interfaces, for example, because IList&lt;T&gt; would otherwise be
    /// looked up as a component.
    /// </summary>
    private ReadFunction FindReadFunction(Type type)
    {
        // A boxed int? is simply a boxed int, so the function of the inner type serves both. Read
        // has already dealt with null.
        if (Nullable.GetUnderlyingType(type) is { } inner) return FindReadFunction(inner);
        if (type == typeof(string))
        {
            // Only a text that equals the template key as a whole is replaced; one that merely
            // contains it stays as it is.
            return static (node, context) =>
                PlainValues.ReadText(node) is var text && text == TemplateMerger.TemplateKey ? context.Key : text;
        }
        if (PlainValues.FindReadFunction(type) is { } plain) return (node, _) => plain(node);
        if (type == typeof(Interaction)) return library.CallReader.Read;
        if (type == typeof(InteractionList)) return ReadCalls;
        if (type.IsAssignableTo(typeof(Asset))) return (node, _) => library.GetAsset(type, node);
        if (type == typeof(SceneObject)) return FindObject;
        if (type.IsArray) return (node, context) => ReadArray(node, type.GetElementType()!, context);
        if (type.IsGenericType) return FindGenericReadFunction(type, type.GetGenericTypeDefinition(), type.GetGenericArguments());
        if (type.IsInterface || type.IsAssignableTo(typeof(Component))) return (node, context) => FindComponent(node, type, context);
        return (node, context) => ReadRecord(node, type, context);
    }

    private ReadFunction FindGenericReadFunction(Type type, Type definition, Type[] arguments)
    {
        if (definition == typeof(AssetReference<>)) return (node, context) => ReadReference(node, type, arguments[0], context);
        if (ListTypes.Contains(definition))
            return (node, context) => ReadItems(node, arguments[0], context, typeof(List<>).MakeGenericType(arguments));
        if (SetTypes.Contains(definition))
        {
            // The array is passed as the single constructor argument because ReadArray returns the
            // static type Array. If it returned object[], its items would be spread over the
            // parameters. Duplicate items collapse in the set.
            return (node, context) => Activator.CreateInstance(
                typeof(HashSet<>).MakeGenericType(arguments), ReadArray(node, arguments[0], context));
        }
        if (MapTypes.Contains(definition)) return (node, context) => ReadMap(node, arguments[0], arguments[1], context);
        return (node, context) => ReadRecord(node, type, context);
    }

    private IList ReadItems(Node node, Type itemType, ReadContext context, Type listType)
    {
        if (node is not ListNode { Items: var items }) throw PlainValues.CreateMismatchException(node, "a list");
        var list = (IList)Activator.CreateInstance(listType)!;
        // Unreadable items are left out, not replaced by null, so later ones move up: if the
        // second of three fails, the third ends up at index 1.
        foreach (var item in items)
            if (TryRead(item, itemType, context, out var value)) list.Add(value);
        return list;
    }

    private Array ReadArray(Node node, Type itemType, ReadContext context)
    {
        // The length is known only once the unreadable items have been dropped, hence the detour
        // through a list.
        var items = ReadItems(node, itemType, context, typeof(List<>).MakeGenericType(itemType));
        var array = Array.CreateInstance(itemType, items.Count);
        items.CopyTo(array, 0);
        return array;
    }

    private IDictionary ReadMap(Node node, Type keyType, Type valueType, ReadContext context)
    {
        if (node is not MapNode { Entries: var entries }) throw PlainValues.CreateMismatchException(node, "a map");
        var map = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(keyType, valueType))!;
        foreach (var (name, item) in entries)
        {
            // In JSON all keys are strings.
            object keyText = double.TryParse(name, CultureInfo.InvariantCulture, out var number) && keyType.IsPrimitive ? number : name;
            // The key is converted like any other value and carries the item's origin for error
            // reports. With int keys, "3" becomes the number 3; with string or enum keys it stays
            // text. If the key fails, the value isn't read. Names such as "1" and "1.0" give the
            // same numeric key, and the later one replaces the earlier.
            if (TryRead(new ValueNode(item.Origin, keyText), keyType, context, out var key)
                && TryRead(item, valueType, context, out var value))
                map[key!] = value;
        }
        return map;
    }

    private object ReadRecord(Node node, Type type, ReadContext context)
    {
        if (node is not MapNode map) throw PlainValues.CreateMismatchException(node, $"a map of the fields of {type.Name}");
        var recordType = RecordType.Of(type);
        // A copy, since ReadArgument removes each name it uses and the node must stay intact. What
        // is left afterwards belongs to the fields, and Fill reports names that match none.
        var remaining = new OrderedDictionary<string, Node>(map.Entries);
        var arguments = recordType.Parameters.Select(parameter => ReadArgument(parameter, remaining, context)).ToArray();
        var record = recordType.Constructor?.Invoke(arguments) ?? Activator.CreateInstance(type)!;
        // The record is held as object, so for a struct the fields are set in the same box that is
        // returned.
        Fill(record, recordType.Fields, new MapNode(map.Origin, remaining), context);
        return record;
    }

    private object? ReadArgument(ParameterInfo parameter, OrderedDictionary<string, Node> remaining, ReadContext context)
    {
        var name = SetupField.ToContentName(parameter.Name!);
        // The name is removed even if its value can't be read. Otherwise Fill would report it a
        // second time, as unknown.
        if (remaining.Remove(name, out var node) && TryRead(node, parameter.ParameterType, context, out var value)) return value;
        if (parameter.HasDefaultValue) return parameter.DefaultValue;
        return parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType) : null;
    }

    private InteractionList ReadCalls(Node node, ReadContext context)
    {
        if (node is not ListNode { Items: var items }) throw PlainValues.CreateMismatchException(node, "a list of calls");
        var calls = new InteractionList();
        foreach (var item in items)
            if (TryRead(item, typeof(Interaction), context, out var call)) calls.AddInteraction((Interaction)call!);
        return calls;
    }

    private object ReadReference(Node node, Type type, Type target, ReadContext context)
    {
        // The asset itself isn't fetched here, only its key is stored. A missing asset is reported
        // without an exception, so the caller still gets a reference.
        var key = PlainValues.ReadText(node);
        if (!context.AllowsMissingAssets && !library.Has(target, key))
            errors.Report(node.Origin, $"There is no {Library.GetTypeName(target)} \"{key}\"");
        return Activator.CreateInstance(type, key)!;
    }

    /// <summary>Returns an object that is referred to by #Name, or the tree of a template.</summary>
    public SceneObject FindObject(Node node, ReadContext context)
    {
        var reference = PlainValues.ReadText(node);
        if (!reference.StartsWith('#'))
            return library.FindTemplate(reference) ?? throw new ContentException(node.Origin, $"There is no template \"{reference}\"");
        if (context.Object is null)
            throw new ContentException(node.Origin, $"An asset can't refer to {reference}, since it belongs to no object");
        var found = References.Find(context.Object, reference, out var isAmbiguous)
            ?? throw new ContentException(node.Origin, $"There is no object {reference} around {context.Object.Name} (in {context.Key})");
        // Ambiguity doesn't stop the reading: it is reported, and the object that was found is
        // used.
        if (isAmbiguous) errors.Report(node.Origin, $"{reference} could mean several objects, all equally near; write #Parent/Child");
        return found;
    }

    private object FindComponent(Node node, Type type, ReadContext context)
    {
        var thing = FindObject(node, context);
        // If several components fit the type, the first in the object's order is taken.
        foreach (var component in thing.Components)
            if (type.IsInstanceOfType(component)) return component;
        throw new ContentException(node.Origin, $"{thing.Name} has no {type.Name} (in {context.Key})");
    }

    private void ReportUnknown(Type owner, string name, Node node, IEnumerable<string> known) =>
        errors.Report(node.Origin, $"{owner.Name} has no \"{name}\"; it has {string.Join(", ", known.DefaultIfEmpty("nothing to set"))}");
}
