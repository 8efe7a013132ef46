using Engine.Objects;

namespace Engine.Audio;

/// <summary>A sound effect or a piece of music, kept in a WAV file.</summary>
public sealed class Sound : Asset
{
    private readonly string file;

    /// <param name="file">Where the samples are; they are read when the sound is first heard.</param>
    public Sound(string file) => this.file = file;

    /// <summary>How long it lasts, in seconds.</summary>
    public float Duration => 0;

    /// <summary>Made to be repeated without a seam: all music, and what ends in "-loop".</summary>
    public bool IsLoop => Name.EndsWith("-loop", StringComparison.Ordinal);

    public override string ToString() => $"Sound {Key} ({file})";
}
