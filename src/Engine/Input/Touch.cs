using System.Numerics;

namespace Engine.Input;

/// <summary>One finger on the screen, or the pressed mouse standing in for one.</summary>
/// <param name="Id">The same for as long as the finger stays down.</param>
/// <param name="Position">In pixels, from the lower left of the window.</param>
/// <param name="Phase">What it does in this frame.</param>
public readonly record struct Touch(long Id, Vector2 Position, TouchPhase Phase);
