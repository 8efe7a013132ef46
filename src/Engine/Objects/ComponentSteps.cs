namespace Engine.Objects;

/// <summary>The steps and events that a component type overrides. Others are never dispatched to it.</summary>
[Flags]
internal enum ComponentSteps
{
    None = 0,
    Frame = 1,
    LateFrame = 2,
    PhysicsStep = 4,
    Moved = 8,
    Contacts = 16,
    LastingContacts = 32,
}
