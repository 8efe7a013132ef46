using Engine.Objects;

namespace Engine.Platform;

/// <summary>Saves pictures where the player keeps their own.</summary>
public interface IPictureSaver
{
    /// <summary>Saves a picture, and returns the path of the new file. Never overwrites another picture.</summary>
    /// <param name="name">The desired file name without extension.</param>
    Load<string> Save(string name, byte[] png);
}
