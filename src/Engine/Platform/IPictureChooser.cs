using Engine.Objects;

namespace Engine.Platform;

/// <summary>Lets the player choose one of their own pictures.</summary>
public interface IPictureChooser
{
    /// <summary>False if the system has refused to show any pictures. Only another question tells whether that has changed.</summary>
    bool IsAllowed { get; }

    /// <summary>The file's path, or null if the player chose none.</summary>
    Load<string?> Choose();
}
