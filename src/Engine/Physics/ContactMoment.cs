namespace Engine.Physics;

/// <summary>The events of a contact.</summary>
internal enum ContactMoment { Enter, Stay, Exit }
