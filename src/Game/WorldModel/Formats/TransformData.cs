using System.Numerics;

namespace Game.WorldModel.Formats;

/// <summary>How a thing stood before it was edited, to undo that. It is never saved.</summary>
public record struct TransformData(Vector3 position, Quaternion rotation, Vector3 scale);
