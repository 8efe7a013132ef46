namespace Engine.Animation;

/// <summary>The curve of one channel of one part in a clip.</summary>
/// <param name="Part">A path of names, each of which is looked for below the one before; empty for the animator's own object.</param>
internal sealed record Track(string Part, Channel Channel, Curve Curve);
