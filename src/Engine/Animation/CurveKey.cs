using System.Numerics;

namespace Engine.Animation;

/// <summary>The value of a curve at a given time.</summary>
internal readonly record struct CurveKey(float Time, Vector2 Value, Ease Ease = Ease.Smooth);
