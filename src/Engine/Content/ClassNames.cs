using System.Collections.Concurrent;
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>The classes that content can name, by as much of their name as is unique.</summary>
internal sealed class ClassNames
{
    [SameForEveryGame] private static readonly ConcurrentDictionary<(Type Kind, int Assemblies), ClassNames> Known = new();

    private readonly ILookup<string, Type> bySimpleName;

    public ClassNames(IEnumerable<Type> classes) => bySimpleName = classes.ToLookup(type => type.Name);

    public IEnumerable<Type> All => bySimpleName.SelectMany(static named => named);

    /// <summary>All classes of a kind that can be made: the engine's, and those of every program part that uses it.</summary>
    public static ClassNames Of<T>()
    {
        var all = AppDomain.CurrentDomain.GetAssemblies();
        return Known.GetOrAdd((typeof(T), all.Length), _ => Find<T>(all));
    }

    private static ClassNames Find<T>(Assembly[] all)
    {
        var engine = typeof(Component).Assembly;
        var users = all.Where(assembly => assembly.GetReferencedAssemblies().Any(name => name.Name == engine.GetName().Name));
        return new ClassNames(users.Prepend(engine).SelectMany(Classes).Where(type => type is { IsAbstract: false, IsGenericTypeDefinition: false } && type.IsAssignableTo(typeof(T))));
    }

    /// <summary>The name that no other class has.</summary>
    public static string FullName(Type type) => type.FullName!.Replace('+', '.');

    /// <summary>Whether a class can go by this name; it may go by others, and others by this.</summary>
    public static bool Fits(Type type, string name)
    {
        var full = FullName(type);
        return full.EndsWith(name, StringComparison.Ordinal) && (full.Length == name.Length || full[^(name.Length + 1)] == '.');
    }

    /// <summary>The one class of this name.</summary>
    /// <param name="problem">Why there is none.</param>
    public Type? Find(string name, out string problem)
    {
        var matches = bySimpleName[name[(name.LastIndexOf('.') + 1)..]].Where(type => Fits(type, name)).ToList();
        if (matches.Count > 1 && matches.Find(type => FullName(type) == name) is { } exact) matches = [exact];
        problem = matches.Count switch
        {
            0 => $"There is no class {name}",
            1 => "",
            _ => $"{name} could be {string.Join(" or ", matches.Select(FullName))}: write more of the name",
        };
        return matches.Count == 1 ? matches[0] : null;
    }

    private static Type[] Classes(Assembly assembly)
    {
        try { return assembly.GetTypes(); }
        catch (ReflectionTypeLoadException partly) { return [.. partly.Types.OfType<Type>()]; }
    }
}
