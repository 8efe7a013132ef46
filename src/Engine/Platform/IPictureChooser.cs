using Engine.Objects;

namespace Engine.Platform;

/// <summary>Lets the player choose one of their own pictures.</summary>
public interface IPictureChooser
{
    /// <summary>
    /// Whether the system lets the player choose pictures. After a refusal this is false until <see cref="Choose"/> succeeds.
    /// </summary>
    bool IsAllowed { get; }

    /// <summary>Lets the player choose. The result is the path of the file, or null if none was chosen.</summary>
    Load<string?> Choose();
}
