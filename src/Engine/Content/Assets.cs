using System.Numerics;
using Engine.Objects;

namespace Engine.Content;

/// <summary>
/// Gives access to everything that content defines, by key or by type.
/// Methods that return a load finish in a later frame; the others block, and are meant for the start, tests and the content check.
/// </summary>
public static class Assets
{
    private static Library library = Library.Empty;

    internal static Library Library => library;

    /// <summary>Replaces all content by that of the given folders. Earlier folders override later ones.</summary>
    public static void Open(params IEnumerable<string> folders) => Open(new Library(folders));

    /// <summary>Adds a downloaded pack while the game runs. All other folders override it.</summary>
    public static Load<ContentFolder> AddPack(string folder)
    {
        var currentLibrary = library;
        return Loads.Start(() => currentLibrary.AddPack(folder));
    }

    /// <summary>Loads an asset by its key, or a template if <typeparamref name="T"/> is <see cref="SceneObject"/>.</summary>
    public static Load<T> Load<T>(string key) where T : class
    {
        var currentLibrary = library;
        return Loads.Start(() => (T)currentLibrary.Get(typeof(T), key));
    }

    /// <summary>Loads all assets of a type, in the order of the files. Those that can't be read are left out.</summary>
    public static Load<IReadOnlyList<T>> LoadAll<T>() where T : Asset
    {
        var currentLibrary = library;
        var keys = GetKeys<T>();
        var ready = 0;
        return Loads.Start<IReadOnlyList<T>>(() =>
        {
            var all = new List<T>();
            foreach (var key in keys)
            {
                if (currentLibrary.Find(typeof(T), key) is T asset) all.Add(asset);
                ready++;
            }
            return all;
        }, () => (float)ready / keys.Count);
    }

    /// <summary>Loads a template: a tree of objects that is never activated, but can be read and copied.</summary>
    public static Load<SceneObject> LoadTemplate(string key) => Load<SceneObject>(key);

    /// <summary>Whether a content folder has a file with this relative path.</summary>
    public static bool HasFile(string path) => library.Catalogue.Find(path) is not null;

    /// <summary>Loads the bytes of a file, given by its path relative to a content folder.</summary>
    public static Load<byte[]> LoadFile(string path) => Loads.Start(() => File.ReadAllBytes(GetPath(path)));

    /// <summary>Opens a file, given by its path relative to a content folder. May be called from any thread.</summary>
    public static Stream OpenFile(string path) => File.OpenRead(GetPath(path));

    /// <summary>Loads a template and adds a copy to the active scene or a parent.</summary>
    /// <param name="position">The position in the world; null keeps that of the template.</param>
    public static Load<SceneObject> Instantiate(string key, Vector3? position = null, SceneObject? parent = null) =>
        library.Instantiate(key, position, parent);

    /// <summary>Whether content has an asset or template of this type and key. Loads nothing.</summary>
    public static bool Exists<T>(string? key) where T : class => key is not null && library.Has(typeof(T), key);

    /// <summary>Returns the keys of all assets of a type, or of all templates, in the order of the files.</summary>
    public static IReadOnlyList<string> GetKeys<T>() where T : class => library.GetKeys(typeof(T));

    /// <summary>Returns an asset or template, and blocks until it is ready. Throws if the key is unknown.</summary>
    public static T Get<T>(string key) where T : class => (T)library.Get(typeof(T), key);

    /// <summary>Returns all assets of a type, and blocks until they are ready.</summary>
    public static IReadOnlyList<T> GetAll<T>() where T : Asset => [.. GetKeys<T>().Select(key => library.Find(typeof(T), key)).OfType<T>()];

    internal static void Open(Library newLibrary) => library = newLibrary;

    private static string GetPath(string path) =>
        library.Catalogue.Find(path) ?? throw new FileNotFoundException($"There is no {path} in the content");

    /// <summary>Adds the packs that were downloaded earlier, each in a subfolder of <paramref name="folder"/>.</summary>
    internal static void OpenPacks(string folder)
    {
        foreach (var pack in Packs.Find(folder))
        {
            try { library.AddPack(pack); }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Packs: {pack} can't be opened: {failure.Message}");
            }
        }
    }
}
