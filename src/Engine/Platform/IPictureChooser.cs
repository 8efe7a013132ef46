using Engine.Objects;

namespace Engine.Platform;

/// <summary>Lets the player choose one of their own pictures.</summary>
public interface IPictureChooser
{
    /// <summary>The file's path, or null if the player chose none.</summary>
    Load<string?> Choose();
}
