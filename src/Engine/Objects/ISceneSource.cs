namespace Engine.Objects;

/// <summary>Provides scenes by name and builds them on another thread.</summary>
public interface ISceneSource
{
    /// <summary>Builds a detached object whose children become the scene's roots. The load fails for an unknown name.</summary>
    Load<SceneObject> Build(string name);

    bool Has(string name);

    /// <summary>Whether there is a scene of that name, ignoring case.</summary>
    bool HasIgnoringCase(string name);

    /// <summary>Returns the scene's number among the built-in ones, or -1.</summary>
    int IndexOf(string name);
}
