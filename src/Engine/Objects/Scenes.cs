using Engine.Input;
using Engine.Storage;

namespace Engine.Objects;

/// <summary>The scenes that are loaded, and the way from one to the next.</summary>
public static class Scenes
{
    private const int MostFarewells = 10;

    private static readonly List<Scene> live;
    private static readonly List<Scene> leaving = [];
    private static readonly List<SceneLoad> refused = [];
    private static SceneLoad? change;
    private static long activeSince;

    static Scenes()
    {
        (Active, Kept) = (new Scene("", -1), new Scene("Kept", -1));
        live = [Active, Kept];
    }

    /// <summary>The old scene is gone; the new one's objects are created and enabled, not yet started.</summary>
    public static event Action<Scene>? ActiveChanged;

    /// <summary>A scene, new or added, has its objects created and enabled.</summary>
    public static event Action<Scene>? Loaded;

    public static Scene Active { get; private set; }

    /// <summary>Where objects live that outlast their scene.</summary>
    public static Scene Kept { get; }

    /// <summary>Where scenes come from.</summary>
    public static ISceneSource? Source { get; set; }

    public static IReadOnlyList<Scene> Live => live;

    /// <summary>Counts on whenever something wakes, sleeps, goes or changes its place in the tree: who keeps lists of the tree compares it.</summary>
    internal static int Revision { get; set; }

    /// <summary>Whether a change is under way; until it is over, another request fails.</summary>
    public static bool IsChanging => change is not null;

    /// <summary>Whether content has a scene of that name.</summary>
    public static bool Exists(string name) => Source?.Has(name) == true;

    /// <summary>Whether content has a scene whose files would be taken for those of that name, where small letters are like large.</summary>
    public static bool ExistsAlike(string name) => Source?.HasAlike(name) == true;

    /// <summary>Replaces the present scene, or adds one beside it.</summary>
    /// <param name="mayActivate">False holds the change back until <see cref="SceneLoad.MayActivate"/> is set.</param>
    public static SceneLoad Load(string name, bool add = false, bool mayActivate = true)
    {
        if (change is not null) return Refuse(name, add, $"{change.Name} is still being loaded");
        if (Source is null) return Refuse(name, add, "there is no content");
        return change = new SceneLoad(name, add, Source.Build(name)) { MayActivate = mayActivate };
    }

    /// <summary>Takes away a scene that was added, at the end of the frame.</summary>
    public static void Unload(Scene scene)
    {
        if (scene == Active || scene == Kept) throw new InvalidOperationException($"{scene} can only be replaced");
        foreach (var root in scene.Roots) root.Destroy();
        leaving.Add(scene);
    }

    /// <summary>All components of a kind that are active anywhere, in the order of the scenes and from the top down.</summary>
    public static List<T> All<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in live) found.AddRange(scene.All<T>(inactiveToo));
        return found;
    }

    /// <summary>The first active component of a kind.</summary>
    public static T? First<T>() where T : class
    {
        foreach (var scene in live)
        {
            foreach (var root in scene.Roots)
                if (root.FindBelow<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>The first active object of a name.</summary>
    public static SceneObject? Named(string name)
    {
        foreach (var scene in live)
        {
            foreach (var root in scene.Roots)
                if (root.IsActive && Named(root, name) is { } found) return found;
        }
        return null;
    }

    /// <summary>Carries out a change that is ready; runs at the end of a frame.</summary>
    internal static void ChangeIfReady()
    {
        if (leaving.Count > 0) SeeOff();
        if (refused.Count > 0) AnswerRefused();
        if (change is not { Content.IsDone: true } load) return;
        if (load.Content.HasFailed)
        {
            Fail(load, load.Content.Failure!);
            return;
        }
        if (load.MayActivate && Time.Frame > activeSince) Enter(load, load.Content.Result!.Children.ToArray());
    }

    private static void Enter(SceneLoad load, SceneObject[] roots)
    {
        DataFolder.Flush(); // nobody sees a slow disk now
        var scene = new Scene(load.Name, Source?.IndexOf(load.Name) ?? -1);
        if (!load.IsAdded)
        {
            ClearAllButKept();
            Pointer.Forget();
        }
        live.Insert(live.Count - 1, scene);
        if (!load.IsAdded) (Active, activeSince) = (scene, Time.Frame);
        foreach (var root in roots) root.Settle(scene);
        change = null;
        SceneObject.Wake(roots);
        if (!load.IsAdded) ActiveChanged.Raise(scene);
        Loaded.Raise(scene);
        GameLoop.StartPending();
        load.End(null);
    }

    private static void SeeOff()
    {
        foreach (var scene in leaving)
        {
            scene.IsLive = false;
            live.Remove(scene);
        }
        leaving.Clear();
    }

    private static void AnswerRefused()
    {
        foreach (var load in refused.ToArray())
        {
            if (load.Content is not { IsDone: true }) continue;
            refused.Remove(load);
            Fail(load, load.Content.Failure!);
        }
    }

    private static void ClearAllButKept()
    {
        // What is destroyed may leave something behind; that goes too.
        for (var round = 0; round < MostFarewells && live.Exists(static scene => scene != Kept && scene.Roots.Count > 0); round++)
        {
            foreach (var scene in live)
                if (scene != Kept) foreach (var root in scene.Roots) root.Destroy();
            GameLoop.BuryTheDead();
        }
        foreach (var scene in live) scene.IsLive = scene == Kept;
        live.RemoveAll(static scene => scene != Kept);
    }

    private static SceneLoad Refuse(string name, bool add, string reason)
    {
        var load = new SceneLoad(name, add, Loads.Fail<SceneObject>(new InvalidOperationException($"It can't be loaded: {reason}")));
        refused.Add(load);
        return load;
    }

    private static void Fail(SceneLoad load, Exception failure)
    {
        if (load == change) change = null;
        Log.Error($"Scene {load.Name}: {failure.Message}");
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
