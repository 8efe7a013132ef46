using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Builds things of one kind from the pictures that a player made.</summary>
public interface IDiyObjectCreator
{
    DiyObjectType DiyObjectType { get; }

    SceneObject Create(IReadOnlyList<string>? fileNames, string name);
}
