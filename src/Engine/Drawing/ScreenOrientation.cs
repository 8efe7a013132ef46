namespace Engine.Drawing;

/// <summary>How a device is held, by where its left edge is, or its upper one.</summary>
public enum ScreenOrientation { LandscapeLeft, LandscapeRight, Portrait, PortraitUpsideDown }
