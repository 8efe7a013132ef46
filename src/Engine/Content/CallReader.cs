/*
 * Turns a content node into an Interaction that either switches an object on or off or invokes a
 * component's method. Read splits the node into target, operation and arguments, finds the
 * component and its method by name, then converts the arguments to the parameter types. Unusable
 * calls throw a ContentException, while lesser faults go to the shared ContentErrors. Trigger
 * names can't be judged while reading, so Read collects them in a list that CheckTriggers works
 * through afterwards.
 */
using System.Reflection;
using Engine.Animation;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Reads calls: <c>"Door.Open"</c>, <c>"#Glow Activate"</c> or <c>{"on", "do", "with"}</c>.</summary>
internal sealed class CallReader(ValueReader valueReader, ContentErrors errors)
{
    /// <summary>
    /// Filled by Read and emptied by CheckTriggers. The origin and key are kept only so that a late
    /// error can still name its place.
    /// </summary>
    private readonly List<(Origin Origin, Animator Animator, string Trigger, string Key)> triggers = [];

    /// <exception cref="ContentException">There is no such target or operation.</exception>
    public Interaction Read(Node node, ReadContext context)
    {
        if (context.Object is not { } caller)
            throw new ContentException(node.Origin, "An asset can't make calls, since it belongs to no object");
        var (on, operation, with) = ReadParts(node);
        // Stays null without "on". That differs from naming the caller: only a null target lets
        // FindComponent go on to the ancestors.
        var target = on is null ? null : valueReader.FindObject(on, context);
        if (operation is "Activate" or "Deactivate") return new Interaction(target ?? caller, operation == "Activate");
        // Splits at the last dot, so the component may carry a namespace: "Game.Door.Open" gives
        // "Game.Door" and "Open". A result of 0, as in ".Open", means an empty component name and
        // is rejected like a missing dot.
        var dot = operation.LastIndexOf('.');
        if (dot < 1)
            throw new ContentException(node.Origin, $"\"{operation}\" is no call; write Component.Operation, Activate or Deactivate");
        var component = FindComponent(target, caller, operation[..dot]) ?? throw new ContentException(node.Origin,
            $"{(target ?? caller).Name} has no {operation[..dot]}"
            + $"{(target is null ? ", nor has anything above it" : "")} (in {context.Key})");
        var method = FindOperation(component, operation[(dot + 1)..], node.Origin);
        var arguments = ReadArguments(method, with, node.Origin, context);
        // Only constant text passed first to an animator method whose name ends in "Trigger" is
        // remembered.
        if (component is Animator animator && arguments is [string trigger, ..]
            && method.Name.EndsWith("Trigger", StringComparison.Ordinal))
            triggers.Add((node.Origin, animator, trigger, context.Key));
        return new Interaction(component, method, arguments);
    }

    /// <summary>
    /// Reports triggers that no controller has. Call it when the whole tree is filled: animators have no controllers before.
    /// </summary>
    public void CheckTriggers()
    {
        foreach (var (origin, animator, trigger, key) in triggers)
            if (!animator.HasTrigger(trigger)) errors.Report(origin, $"No controller knows the trigger {trigger} (in {key})");
        triggers.Clear();
    }

    private (Node? On, string Operation, Node? With) ReadParts(Node node)
    {
        if (node is ValueNode { Text: { } text })
        {
            var space = text.LastIndexOf(' ');
            // The last space separates the target, so its name may contain spaces: "#Big Glow
            // Activate" gives "#Big Glow" and "Activate".
            return (space > 0 ? new ValueNode(node.Origin, text[..space].Trim()) : null, text[(space + 1)..], null);
        }
        if (node is not MapNode { Entries: var entries } map || map["do"] is not { } operation)
            throw PlainValues.CreateMismatchException(node, "a call such as \"Door.Open\" or { \"do\": \"Door.Open\" }");
        // An unknown key is reported but doesn't stop the call from being read.
        foreach (var (key, value) in entries)
            if (key is not ("on" or "do" or "with")) errors.Report(value.Origin, $"A call has no \"{key}\"; it has on, do and with");
        return (map["on"], PlainValues.ReadText(operation), map["with"]);
    }

    /// <summary>Finds a component by its name on the given target. Without one, searches the caller and its ancestors.</summary>
    private static Component? FindComponent(SceneObject? target, SceneObject caller, string name)
    {
        if (target is not null) return FindComponentOn(target, name);
        // Starts at the caller itself, so the nearest match hides those further up.
        for (var thing = caller; thing is not null; thing = thing.Parent)
            if (FindComponentOn(thing, name) is { } component) return component;
        return null;
    }

    private static Component? FindComponentOn(SceneObject thing, string name)
    {
        // Base classes count too, so a call can name the class that a component derives from. The
        // walk ends before Component, and the first match in component order wins.
        foreach (var component in thing.Components)
            for (var type = component.GetType(); type != typeof(Component); type = type.BaseType!)
                if (ClassNames.Matches(type, name)) return component;
        return null;
    }

    private static MethodInfo FindOperation(Component component, string name, Origin origin)
    {
        var operations = component.Type.Operations;
        return operations.TryGetValue(name, out var method) ? method
            : throw new ContentException(origin,
                $"{component.GetType().Name} offers no {name}; it offers {string.Join(", ", operations.Keys.DefaultIfEmpty("nothing"))}");
    }

    private object?[] ReadArguments(MethodInfo method, Node? with, Origin origin, ReadContext context)
    {
        var parameters = method.GetParameters();
        // A list is spread only over several parameters: [1, 2] is two arguments for a method with
        // two, but one whole list for a method with one.
        var given = with switch
        {
            null => [],
            ListNode list when parameters.Length > 1 => list.Items,
            _ => [with],
        };
        if (given.Count > parameters.Length || parameters.Skip(given.Count).Any(parameter => !parameter.HasDefaultValue))
        {
            var names = string.Join(", ", parameters.Select(parameter => parameter.Name).DefaultIfEmpty("nothing"));
            throw new ContentException(origin, $"{method.Name} takes {names}");
        }
        // Parameters beyond those given take their defaults, which the check above has ensured, so
        // the array has one entry per parameter.
        return [.. parameters.Select((parameter, i) =>
            i < given.Count ? valueReader.Read(given[i], parameter.ParameterType, context) : parameter.DefaultValue)];
    }
}
