namespace Game.App.Touch;

/// <summary>Whether a press becomes a drag by distance, by time, or by either.</summary>
public enum TapDetectionStrategy { DragThreshold, Timeout, Both }
