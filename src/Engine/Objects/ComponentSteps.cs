namespace Engine.Objects;

/// <summary>Which moments a kind of component takes part in; what it does not override costs nothing.</summary>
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
