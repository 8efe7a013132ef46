/*
 * Looks up scenes in the catalogue of the current Assets.Library, and builds one by passing the
 * library's BuildScene to Loads.Start.
 */
using Engine.Objects;

namespace Engine.Content;

/// <summary>Builds scenes from <c>scenes/NAME.json</c>.</summary>
public sealed class SceneSource : ISceneSource
{
    public Load<SceneObject> Build(string name)
    {
        // Read once, before the load starts, so the build keeps to this library whatever
        // Assets.Library returns later.
        var library = Assets.Library;
        return Loads.Start(() => library.BuildScene(name));
    }

    public bool Has(string name) => Assets.Library.Catalogue.Folders.Any(folder => folder.Scenes.ContainsKey(name));

    public bool HasIgnoringCase(string name) =>
        Assets.Library.Catalogue.Folders.Any(folder => folder.Scenes.Keys.Contains(name, StringComparer.OrdinalIgnoreCase));

    public int IndexOf(string name) => Assets.Library.Catalogue.IndexOfScene(name);
}
