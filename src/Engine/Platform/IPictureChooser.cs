using Engine.Objects;

namespace Engine.Platform;

/// <summary>Lets the player choose one of their own pictures.</summary>
public interface IPictureChooser
{
    /// <summary>False once the system has refused to show any pictures.</summary>
    bool IsAllowed { get; }

    /// <summary>The file's path, or null if the player chose none.</summary>
    Load<string?> Choose();
}
