namespace Engine.Animation;

/// <summary>Changes one channel of one part over time.</summary>
/// <param name="Part">A path of names, each the nearest below; empty for the animator's own object.</param>
internal sealed record Track(string Part, Channel Channel, Curve Curve);
