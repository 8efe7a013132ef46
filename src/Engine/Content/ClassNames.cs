using System.Collections.Concurrent;
using System.Reflection;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds classes by the names in content, which may omit the namespace if they are unique without it.</summary>
internal sealed class ClassNames
{
    [SameForEveryGame] private static readonly ConcurrentDictionary<(Type Kind, int Assemblies), ClassNames> Known = new();

    private readonly ILookup<string, Type> bySimpleName;

    public ClassNames(IEnumerable<Type> classes) => bySimpleName = classes.ToLookup(type => type.Name);

    public IEnumerable<Type> All => bySimpleName.SelectMany(static group => group);

    /// <summary>Returns the classes of a type that can be instantiated, from the engine and all assemblies that reference it.</summary>
    public static ClassNames Of<T>()
    {
        var assemblies = AppDomain.CurrentDomain.GetAssemblies();
        return Known.GetOrAdd((typeof(T), assemblies.Length), _ => Find<T>(assemblies));
    }

    private static ClassNames Find<T>(Assembly[] assemblies)
    {
        var engine = typeof(Component).Assembly;
        var dependents = assemblies.Where(assembly => assembly.GetReferencedAssemblies().Any(name => name.Name == engine.GetName().Name));
        return new ClassNames(dependents.Prepend(engine).SelectMany(GetClasses)
            .Where(type => type is { IsAbstract: false, IsGenericTypeDefinition: false } && type.IsAssignableTo(typeof(T))));
    }

    /// <summary>Returns the name with its namespace, as content writes it.</summary>
    public static string GetFullName(Type type) => type.FullName!.Replace('+', '.');

    /// <summary>Whether this is the name of the class, with all, a part or nothing of its namespace.</summary>
    public static bool Matches(Type type, string name)
    {
        var full = GetFullName(type);
        return full.EndsWith(name, StringComparison.Ordinal) && (full.Length == name.Length || full[^(name.Length + 1)] == '.');
    }

    /// <summary>Returns the only class of this name, or null.</summary>
    /// <param name="problem">The reason if null is returned.</param>
    public Type? Find(string name, out string problem)
    {
        var matches = bySimpleName[name[(name.LastIndexOf('.') + 1)..]].Where(type => Matches(type, name)).ToList();
        if (matches.Count > 1 && matches.Find(type => GetFullName(type) == name) is { } exact) matches = [exact];
        problem = matches.Count switch
        {
            0 => $"There is no class {name}",
            1 => "",
            _ => $"{name} could be {string.Join(" or ", matches.Select(GetFullName))}: write more of the name",
        };
        return matches.Count == 1 ? matches[0] : null;
    }

    private static Type[] GetClasses(Assembly assembly)
    {
        try { return assembly.GetTypes(); }
        catch (ReflectionTypeLoadException failure) { return [.. failure.Types.OfType<Type>()]; }
    }
}
