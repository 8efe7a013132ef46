namespace Engine.Drawing;

/// <summary>How a picture fills a rectangle that doesn't have its size.</summary>
public enum Fill
{
    /// <summary>The whole picture is stretched.</summary>
    Stretch,

    /// <summary>A stretchable picture keeps its edges. Any other one is repeated as tiles from the lower left.</summary>
    SlicesOrTiles,

    /// <summary>A stretchable picture keeps its edges. Any other one is stretched as a whole.</summary>
    SlicesOrStretch,

    /// <summary>The picture keeps its proportions and covers everything. What is too wide or too high is cut off on both sides.</summary>
    Cover,
}
