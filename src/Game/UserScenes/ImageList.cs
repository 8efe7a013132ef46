using Engine.Drawing;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Pictures that show what a place is like.</summary>
public sealed class ImageList : Asset
{
    [Setup] private List<Picture> images = [];

    public IReadOnlyList<Picture> Images => images;
}
