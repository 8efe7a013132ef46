namespace Engine.Drawing;

/// <summary>How a device is held, by the position of its left or upper edge.</summary>
public enum ScreenOrientation { LandscapeLeft, LandscapeRight, Portrait, PortraitUpsideDown }
