namespace Engine.Drawing;

/// <summary>How a picture fills a rectangle that is not its own size.</summary>
public enum Fill
{
    /// <summary>All of it is stretched.</summary>
    Stretch,

    /// <summary>A picture made for stretching keeps its edges; any other is laid in tiles from the lower left.</summary>
    ByPicture,

    /// <summary>A picture made for stretching keeps its edges; any other is stretched.</summary>
    Slices,

    /// <summary>It keeps its shape and covers everything; what is too wide or too high is cut off on both sides.</summary>
    Cover,
}
