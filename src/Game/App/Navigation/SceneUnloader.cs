using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Unloads a scene that was added to the active one.</summary>
public sealed class SceneUnloader : Component
{
    [Setup] private string sceneName = "";

    [Operation]
    public void UnloadScene()
    {
        foreach (var scene in Scenes.Live.ToArray())
            if (scene.Name == sceneName && scene != Scenes.Active) Scenes.Unload(scene);
    }
}
