using System.Numerics;

namespace Game.WorldModel.DiyObjects;

/// <summary>Saves how players turned, scaled and named objects of one kind.</summary>
public interface IDIYObjectEditor
{
    DiyObjectType DiyObjectType { get; }

    /// <param name="rotation">In degrees, anticlockwise.</param>
    bool GetSavedObjectData(string name, out float rotation, out Vector3 scale);

    void SaveEditedObjectData(string name, float rotation, Vector3 scale);

    bool GetSavedDisplayName(string name, out string displayName);

    void SaveDisplayName(string name, string displayName);
}
