namespace Game.Guided;

/// <summary>The types of events for which a tutorial can wait.</summary>
public enum CustomEventType { None, ObjectHeld, CreatedObjectHeld, EdibleConsumed, CreatedObjectConsumed }
