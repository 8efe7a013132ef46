using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Builds things of one kind from the pictures that a player made.</summary>
public interface IDiyObjectCreator
{
    DiyObjectType DiyObjectType { get; }

    SceneObject Create(IReadOnlyList<string>? fileNames, string name);
}
