namespace Engine.Drawing;

/// <summary>How a device is held. With LandscapeLeft, its upper edge is on the left; with LandscapeRight, on the right.</summary>
public enum ScreenOrientation { LandscapeLeft, LandscapeRight, Portrait, PortraitUpsideDown }
