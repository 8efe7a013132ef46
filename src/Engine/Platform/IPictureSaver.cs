using Engine.Objects;

namespace Engine.Platform;

/// <summary>Gives pictures to the player, where they keep their own.</summary>
public interface IPictureSaver
{
    /// <summary>Answers the new file's path; never writes over another picture.</summary>
    /// <param name="name">What the file should be called, without an ending.</param>
    Load<string> Save(string name, byte[] png);
}
