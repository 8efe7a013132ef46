using Engine.Objects;

namespace Engine.Content;

/// <summary>Builds scenes out of <c>scenes/NAME.json</c>.</summary>
public sealed class SceneSource : ISceneSource
{
    public Load<SceneObject> Build(string name) => Loads.Fail<SceneObject>(new KeyNotFoundException($"There is no scene \"{name}\""));

    public int IndexOf(string name) => -1;
}
