namespace Engine.Physics;

/// <summary>The events of a contact.</summary>
internal enum ContactPhase { Enter, Stay, Exit }
