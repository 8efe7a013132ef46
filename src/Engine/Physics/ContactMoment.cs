namespace Engine.Physics;

/// <summary>What there is to tell of a contact.</summary>
internal enum ContactMoment { Enter, Stay, Exit }
