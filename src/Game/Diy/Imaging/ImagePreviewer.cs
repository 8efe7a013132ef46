using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Lays a picture from the album into a frame. There is no frame yet: it is the middle square.</summary>
public sealed class ImagePreviewer : Component
{
    /// <param name="onScreenshottaken">Gets what lies in the frame.</param>
    /// <param name="OnOverlayClosed">The player left.</param>
    /// <param name="target">"Table" and "Chair" have frames of their own.</param>
    public void OnShowDisplayImage(Picture texture, Action<Picture> onScreenshottaken, Action? OnOverlayClosed, bool shouldUseSquareHighlight, bool useCharacterHighlighter, string target) =>
        onScreenshottaken(ARCamera.CutSquare(texture));
}
