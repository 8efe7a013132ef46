namespace Engine.Drawing;

/// <summary>How masks affect a sprite: not at all, or they show it only inside or only outside them.</summary>
public enum MaskInteraction { None, Inside, Outside }
