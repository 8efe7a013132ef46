using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds in the files of a pack what only the game's own content may use.</summary>
internal sealed class PackRules
{
    private readonly HashSet<string> components = [];
    private readonly HashSet<string> operations = []; // as calls name them, by the last part of the component's name

    public PackRules()
    {
        foreach (var type in ClassNames.Of<Component>().All)
        {
            if (IsMarked(type)) components.Add(type.Name);
            foreach (var operation in ComponentType.Of(type).Operations.Values.Where(static method => IsMarked(method) || IsMarked(method.DeclaringType!)))
                for (var named = type; named != typeof(Component); named = named.BaseType!) operations.Add($"{named.Name}.{operation.Name}");
        }
    }

    /// <exception cref="InvalidDataException">It uses something that isn't for packs.</exception>
    public void Check(Node node)
    {
        switch (node)
        {
            case MapNode { Entries: var entries }:
                foreach (var (key, value) in entries)
                {
                    if (components.Contains(LastParts(key, 1))) Refuse(value, key);
                    Check(value);
                }
                break;
            case ListNode { Items: var items }:
                foreach (var item in items) Check(item);
                break;
            case ValueNode { Text: { } text } when operations.Contains(LastParts(text[(text.LastIndexOf(' ') + 1)..], 2)):
                Refuse(node, text);
                break;
        }
    }

    private static bool IsMarked(MemberInfo member) => member.GetCustomAttribute<NotForPacksAttribute>(inherit: true) is not null;

    private static void Refuse(Node node, string what) => throw new InvalidDataException($"{node.Origin}: a pack may not use {what}");

    /// <summary>Names of classes can be written with more or less of what stands before them.</summary>
    private static string LastParts(string name, int count) => string.Join('.', name.Split('.').TakeLast(count));
}
