namespace Engine.Objects;

/// <summary>Knows the scenes and builds them, away from the main thread.</summary>
public interface ISceneSource
{
    /// <summary>A detached object whose children become the scene's roots. Fails for an unknown name.</summary>
    Load<SceneObject> Build(string name);

    /// <summary>Whether there is a scene of that name.</summary>
    bool Has(string name);

    /// <summary>The same, with small letters like large.</summary>
    bool HasAlike(string name);

    /// <summary>The scene's number among the built-in ones, or -1.</summary>
    int IndexOf(string name);
}
