namespace Engine.Drawing;

/// <summary>What masks do to a sprite: nothing, show it only inside them, or only outside.</summary>
public enum MaskInteraction { None, Inside, Outside }
