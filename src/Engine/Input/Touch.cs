using System.Numerics;

namespace Engine.Input;

/// <summary>A finger on the screen, or the pressed mouse, which counts as one.</summary>
/// <param name="Id">Stays the same until the finger is lifted.</param>
/// <param name="Position">In pixels, from the lower left of the window.</param>
/// <param name="Phase">Whether the finger was put down, moved, kept still or lifted in this frame.</param>
public readonly record struct Touch(long Id, Vector2 Position, TouchPhase Phase);
