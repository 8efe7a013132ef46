/*
 * Serves scenes from functions instead of files, so that a test can define a whole game in a
 * collection initializer. Every Build calls the function again on a new root, so a reloaded scene
 * starts afresh.
 */
using Engine.Objects;

namespace Engine.Tests.Platform;

/// <summary>The functions with which a test builds its scenes, by scene name.</summary>
internal sealed class TestScenes : Dictionary<string, Action<SceneObject>>, ISceneSource
{
    public Load<SceneObject> Build(string name)
    {
        // An unknown name gives a failed load rather than an exception here, so the caller learns
        // of it from the load. Walks report this message as their cause.
        if (!TryGetValue(name, out var build))
            return Loads.FromException<SceneObject>(new KeyNotFoundException($"There is no scene {name}"));
        var scene = SceneObject.Detached(name);
        build(scene);
        return Loads.FromResult(scene);
    }

    public bool Has(string name) => ContainsKey(name);

    public bool HasIgnoringCase(string name) => Keys.Contains(name, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Gives -1 for an unknown name.
    /// </summary>
    public int IndexOf(string name) => Keys.ToList().IndexOf(name);
}
