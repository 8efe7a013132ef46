namespace Engine.Input;

/// <summary>The state of a touch in the present frame.</summary>
public enum TouchPhase { Began, Moved, Still, Ended, Cancelled }
