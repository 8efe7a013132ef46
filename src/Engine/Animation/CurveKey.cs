using System.Numerics;

namespace Engine.Animation;

/// <summary>A value that a curve has at a time.</summary>
internal readonly record struct CurveKey(float Time, Vector2 Value, Ease Ease = Ease.Smooth);
