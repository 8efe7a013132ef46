namespace Game.App.Touch;

/// <summary>What turns a press into a drag: moving, waiting, or either.</summary>
public enum TapDetectionStrategy { DragThreshold, Timeout, Both }
