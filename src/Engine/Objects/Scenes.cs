using Engine.Input;
using Engine.Storage;

namespace Engine.Objects;

/// <summary>The loaded scenes, and the changes between them.</summary>
public static class Scenes
{
    private const int MaxDestructionRounds = 10;

    private static readonly List<Scene> live;
    private static readonly List<Scene> unloading = [];
    private static readonly List<SceneLoad> rejected = [];
    private static SceneLoad? currentLoad;
    private static long activeSinceFrame;

    static Scenes()
    {
        Active = new Scene("", -1);
        Kept = new Scene("Kept", -1);
        live = [Active, Kept];
    }

    /// <summary>Raised after the active scene was replaced. The new objects are created and enabled, but not started yet.</summary>
    public static event Action<Scene>? ActiveChanged;

    /// <summary>Raised when a scene was loaded or added, and its objects are created and enabled.</summary>
    public static event Action<Scene>? Loaded;

    public static Scene Active { get; private set; }

    /// <summary>The scene of the objects that are kept when the active scene changes.</summary>
    public static Scene Kept { get; }

    /// <summary>Builds the scenes. Without it no scene can be loaded.</summary>
    public static ISceneSource? Source { get; set; }

    public static IReadOnlyList<Scene> Live => live;

    /// <summary>
    /// Increases whenever an object or component is activated, deactivated, destroyed or moved in the tree; caches compare it.
    /// </summary>
    internal static int Revision { get; set; }

    /// <summary>Whether a scene is being loaded. Other requests fail until then.</summary>
    public static bool IsChanging => currentLoad is not null;

    /// <summary>Whether content has a scene of that name.</summary>
    public static bool Exists(string name) => Source?.Has(name) == true;

    /// <summary>Whether content has a scene of that name, ignoring case as some file systems do.</summary>
    public static bool ExistsIgnoringCase(string name) => Source?.HasIgnoringCase(name) == true;

    /// <summary>Loads a scene, which replaces the active one or is added to it.</summary>
    /// <param name="canActivate">Whether to activate the scene as soon as it is ready; see <see cref="SceneLoad.CanActivate"/>.</param>
    public static SceneLoad Load(string name, bool add = false, bool canActivate = true)
    {
        if (currentLoad is not null) return Reject(name, add, $"{currentLoad.Name} is still being loaded");
        if (Source is null) return Reject(name, add, "there is no content");
        return currentLoad = new SceneLoad(name, add, Source.Build(name)) { CanActivate = canActivate };
    }

    /// <summary>Removes a scene that was added, at the end of the frame.</summary>
    public static void Unload(Scene scene)
    {
        if (scene == Active || scene == Kept) throw new InvalidOperationException($"{scene} can't be unloaded, since it wasn't added");
        foreach (var root in scene.Roots) root.Destroy();
        unloading.Add(scene);
    }

    /// <summary>Returns all components of a type on active objects in all scenes, parents before children.</summary>
    public static List<T> All<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in live) found.AddRange(scene.All<T>(inactiveToo));
        return found;
    }

    /// <summary>Returns the first component of a type on an active object, or null.</summary>
    public static T? First<T>() where T : class
    {
        foreach (var scene in live)
        {
            foreach (var root in scene.Roots)
                if (root.FindBelow<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>Returns the first active object of a name, or null.</summary>
    public static SceneObject? Named(string name)
    {
        foreach (var scene in live)
        {
            foreach (var root in scene.Roots)
                if (root.IsActive && Named(root, name) is { } found) return found;
        }
        return null;
    }

    /// <summary>Activates the loaded scene if it is ready. Call it at the end of a frame.</summary>
    internal static void ChangeIfReady()
    {
        if (unloading.Count > 0) RemoveUnloaded();
        if (rejected.Count > 0) FailRejected();
        if (currentLoad is not { Content.IsDone: true } load) return;
        if (load.Content.HasFailed)
        {
            Fail(load, load.Content.Failure!);
            return;
        }
        if (load.CanActivate && Time.Frame > activeSinceFrame) Activate(load, load.Content.Result!.Children.ToArray());
    }

    private static void Activate(SceneLoad load, SceneObject[] roots)
    {
        DataFolder.Flush(); // now, since players don't notice a slow disk during a scene change
        var scene = new Scene(load.Name, Source?.IndexOf(load.Name) ?? -1);
        if (!load.IsAdded)
        {
            ClearAllButKept();
            Pointer.IgnorePressed();
        }
        live.Insert(live.Count - 1, scene);
        if (!load.IsAdded)
        {
            Active = scene;
            activeSinceFrame = Time.Frame;
        }
        foreach (var root in roots) root.AddToScene(scene);
        currentLoad = null;
        SceneObject.ActivateAll(roots);
        if (!load.IsAdded) ActiveChanged.Raise(scene);
        Loaded.Raise(scene);
        GameLoop.StartPending();
        load.End(null);
    }

    private static void RemoveUnloaded()
    {
        foreach (var scene in unloading)
        {
            scene.IsLive = false;
            live.Remove(scene);
        }
        unloading.Clear();
    }

    private static void FailRejected()
    {
        foreach (var load in rejected.ToArray())
        {
            if (load.Content is not { IsDone: true }) continue;
            rejected.Remove(load);
            Fail(load, load.Content.Failure!);
        }
    }

    private static void ClearAllButKept()
    {
        // OnDestroyed may create further objects; they are destroyed as well.
        for (var round = 0; round < MaxDestructionRounds && live.Exists(static scene => scene != Kept && scene.Roots.Count > 0); round++)
        {
            foreach (var scene in live)
                if (scene != Kept) foreach (var root in scene.Roots) root.Destroy();
            GameLoop.DestroyMarked();
        }
        foreach (var scene in live) scene.IsLive = scene == Kept;
        live.RemoveAll(static scene => scene != Kept);
    }

    private static SceneLoad Reject(string name, bool add, string reason)
    {
        var load = new SceneLoad(name, add, Loads.FromException<SceneObject>(new InvalidOperationException(reason)));
        rejected.Add(load);
        return load;
    }

    private static void Fail(SceneLoad load, Exception failure)
    {
        if (load == currentLoad) currentLoad = null;
        Log.Error($"Scenes: {load.Name} can't be loaded: {failure.Message}");
        load.End(failure);
    }

    private static SceneObject? Named(SceneObject at, string name)
    {
        if (at.Name == name) return at;
        foreach (var child in at.Children)
            if (child.IsActive && Named(child, name) is { } found) return found;
        return null;
    }
}
