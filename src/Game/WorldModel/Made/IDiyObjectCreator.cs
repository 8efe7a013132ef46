using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Builds things of one kind from the pictures that a player made.</summary>
public interface IDiyObjectCreator
{
    DiyObjectType DiyObjectType { get; }

    /// <summary>What all of them are built on, if there is such a thing.</summary>
    SceneObject? Template => null;

    /// <summary>Nothing, if its pictures can't be used.</summary>
    SceneObject? Create(IReadOnlyList<string>? fileNames, string name);

    /// <summary>One was thrown away for good.</summary>
    void Forget(string name) { }
}
