namespace Game.Guided;

/// <summary>What guided play can wait for.</summary>
public enum CustomEventType { None, ObjectHeld, CreatedObjectHeld, EdibleConsumed, CreatedObjectConsumed }
