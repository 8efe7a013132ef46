using System.Numerics;
using Engine.Objects;

namespace Game.WorldModel.Formats;

/// <summary>How a thing stands: before it was edited, to undo that, or on its parent.</summary>
public record struct TransformData(Vector3 position, Quaternion rotation, Vector3 scale)
{
    /// <summary>How a part lies on its parent.</summary>
    public static TransformData OnParent(SceneObject part) => new(part.LocalPosition, Rotation.By(part.LocalAngle), part.LocalScale);
}
