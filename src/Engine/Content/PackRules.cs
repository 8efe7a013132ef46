/*
 * Collects the names of marked classes and operations by reflection once, in the constructor, and
 * then compares the nodes of content files with them. Check walks a tree recursively and throws at
 * the first match, which makes Packs reject the whole pack.
 */
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds uses of classes and operations that are marked with <see cref="NotForPacksAttribute"/>.</summary>
internal sealed class PackRules
{
    private readonly HashSet<string> forbiddenClasses = [];
    private readonly HashSet<string> forbiddenOperations = []; // as Component.Operation, without namespace

    public PackRules()
    {
        forbiddenClasses.UnionWith(ClassNames.Of<Component>().All.Concat(ClassNames.Of<Asset>().All).Where(IsMarked)
            .Select(static type => type.Name));
        // An operation is listed under its class and each base class below Component. If B extends
        // A and has a marked Run, both B.Run and A.Run are forbidden.
        foreach (var type in ClassNames.Of<Component>().All)
            foreach (var operation in ComponentType.Of(type).Operations.Values
                .Where(static method => IsMarked(method) || IsMarked(method.DeclaringType!)))
                for (var baseType = type; baseType != typeof(Component); baseType = baseType.BaseType!)
                    forbiddenOperations.Add($"{baseType.Name}.{operation.Name}");
    }

    /// <exception cref="ContentException">The node uses something that packs may not use.</exception>
    public void Check(Node node)
    {
        switch (node)
        {
            case MapNode { Entries: var entries }:
                foreach (var (key, value) in entries)
                {
                    // Classes are looked for in keys, at any depth. The error gets the line of the
                    // value, since keys have no origin.
                    if (forbiddenClasses.Contains(GetLastParts(key, 1))) Reject(value, key);
                    Check(value);
                }
                break;
            case ListNode { Items: var items }:
                foreach (var item in items) Check(item);
                break;
            // Compares what follows the last space, or the whole text if there is none: "x
            // A.B.Run" is looked up as "B.Run".
            case ValueNode { Text: { } text } when forbiddenOperations.Contains(GetLastParts(text[(text.LastIndexOf(' ') + 1)..], 2)):
                Reject(node, text);
                break;
        }
    }

    private static bool IsMarked(MemberInfo member) => member.IsDefined(typeof(NotForPacksAttribute), inherit: true);

    /// <summary>
    /// The cast selects the other overload; without it this method would call itself forever. The
    /// added dots make Engine.Web cover Engine.Web.Forms but not Engine.Website.
    /// </summary>
    private static bool IsMarked(Type type) => IsMarked((MemberInfo)type)
        || type.Assembly.GetCustomAttributes<NotForPacksAttribute>()
            .Any(attribute => $"{type.Namespace}.".StartsWith($"{attribute.WithinNamespace}.", StringComparison.Ordinal));

    private static void Reject(Node node, string name) => throw new ContentException(node.Origin, $"A pack may not use {name}");

    /// <summary>Returns the last parts of a name, because content may write classes with or without their namespace.</summary>
    private static string GetLastParts(string name, int count) => string.Join('.', name.Split('.').TakeLast(count));
}
