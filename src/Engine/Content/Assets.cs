using System.Numerics;
using Engine.Objects;

namespace Engine.Content;

/// <summary>
/// Everything that content defines, by key or by label: shared data, pictures, sounds, controllers, and templates, which are scene objects.
/// What is asked for with <c>Load</c> arrives in a later frame; the rest answers at once and is meant for start-up, tests and the check.
/// </summary>
public static class Assets
{
    private static Library library = Library.Empty;

    internal static Library Library => library;

    /// <summary>Starts anew with the given folders; what an earlier one has overrides the later ones.</summary>
    public static void Open(params IEnumerable<string> folders) => Open(new Library(folders));

    /// <summary>Adds a downloaded pack while the game runs, behind everything that is there.</summary>
    public static Load<ContentFolder> AddPack(string folder)
    {
        var to = library;
        return Loads.Start(() => to.AddPack(folder));
    }

    /// <summary>An asset by its key, or a template when <typeparamref name="T"/> is <see cref="SceneObject"/>.</summary>
    public static Load<T> Load<T>(string key) where T : class
    {
        var from = library;
        return Loads.Start(() => (T)from.Get(typeof(T), key));
    }

    /// <summary>All assets of a type, in the order of the files, with one completion. Those that can't be read are left out.</summary>
    public static Load<IReadOnlyList<T>> LoadAll<T>() where T : Asset
    {
        var (from, keys, ready) = (library, Keys<T>(), 0);
        return Loads.Start<IReadOnlyList<T>>(() =>
        {
            var all = new List<T>();
            foreach (var key in keys)
            {
                if (from.Find(typeof(T), key) is T asset) all.Add(asset);
                ready++;
            }
            return all;
        }, () => (float)ready / keys.Count);
    }

    /// <summary>A template: a tree that never wakes. Its components can be read, and copies of it live.</summary>
    public static Load<SceneObject> Template(string key) => Load<SceneObject>(key);

    /// <summary>Whether a content folder has a file at this path.</summary>
    public static bool HasFile(string path) => library.Catalogue.Find(path) is not null;

    /// <summary>The bytes of a file by its path below a content folder.</summary>
    public static Load<byte[]> LoadFile(string path) => Loads.Start(() => File.ReadAllBytes(PathOf(path)));

    /// <summary>The same for large files, on any thread.</summary>
    public static Stream OpenFile(string path) => File.OpenRead(PathOf(path));

    /// <summary>A living copy of a template, in the active scene or below a parent.</summary>
    /// <param name="position">Where it stands in the world; without one it stands as the template says.</param>
    public static Load<SceneObject> Instantiate(string key, Vector3? position = null, SceneObject? parent = null) => library.Instantiate(key, position, parent);

    /// <summary>Whether content has something of this type and key. Costs nothing.</summary>
    public static bool Exists<T>(string? key) where T : class => key is not null && library.Has(typeof(T), key);

    /// <summary>The keys of all assets of a type, or of all templates, in the order of the files.</summary>
    public static IReadOnlyList<string> Keys<T>() where T : class => library.Keys(typeof(T));

    /// <summary>Blocks until it is there. Fails for an unknown key.</summary>
    public static T Get<T>(string key) where T : class => (T)library.Get(typeof(T), key);

    /// <summary>Blocks until all are there.</summary>
    public static IReadOnlyList<T> GetAll<T>() where T : Asset => [.. Keys<T>().Select(key => library.Find(typeof(T), key)).OfType<T>()];

    internal static void Open(Library opened) => library = opened;

    private static string PathOf(string path) => library.Catalogue.Find(path) ?? throw new FileNotFoundException($"There is no {path} in the content");

    /// <summary>Adds the packs that were downloaded in earlier runs, each a folder of this one.</summary>
    internal static void OpenPacks(string folder)
    {
        foreach (var pack in Packs.Find(folder))
        {
            try { library.AddPack(pack); }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { Log.Warning($"Packs: {pack} can't be opened: {failure.Message}"); }
        }
    }
}
