using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Builds objects of one kind from a player's pictures.</summary>
public interface IDiyObjectCreator
{
    DiyObjectType DiyObjectType { get; }

    /// <summary>The template that all objects of this kind are based on; null if there is none.</summary>
    SceneObject? Template => null;

    /// <summary>Builds an object, or returns null if its pictures can't be used.</summary>
    SceneObject? Create(IReadOnlyList<string>? fileNames, string name);

    /// <summary>Called when an object was deleted for good.</summary>
    void OnDeleted(string name) { }
}
