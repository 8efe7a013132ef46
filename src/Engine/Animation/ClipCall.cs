using Engine.Content;

namespace Engine.Animation;

/// <summary>An operation that a clip calls at a given time.</summary>
internal readonly record struct ClipCall(float Time, Node Call);
