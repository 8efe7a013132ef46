using System.Numerics;
using Engine.Objects;

namespace Game.WorldModel.Formats;

/// <summary>Position, rotation and scale of an object, kept to undo an edit or to store how a part lies on its parent.</summary>
public record struct TransformData(Vector3 position, Quaternion rotation, Vector3 scale)
{
    /// <summary>Returns the values of a part relative to its parent.</summary>
    public static TransformData OnParent(SceneObject part) => new(part.LocalPosition, Rotation.By(part.LocalAngle), part.LocalScale);
}
