using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>Describes which photo is wanted, and holds the result.</summary>
/// <param name="masker">The screen on which the photo is cut out.</param>
public sealed class PhotoRequest(SpriteMasker masker)
{
    public SpriteMasker Masker { get; } = masker;

    /// <summary>Whether the player chooses a picture from the album instead of using the camera.</summary>
    public bool IsFromAlbum { get; init; }

    /// <summary>The title of the screens. "Table" and "Chair" also select the frame for pictures from the album.</summary>
    public string Title { get; init; } = "";

    /// <summary>Whether the frame for pictures from the album is square. Otherwise it may be wider.</summary>
    public bool IsSquare { get; init; } = true;

    /// <summary>The subject of the photo. It selects the introduction and the frame.</summary>
    public PhotoSubject Subject { get; init; }

    /// <summary>Whether the player can enter a name beside the photo.</summary>
    public bool IsNamed { get; init; }

    /// <summary>The file chosen from the album. If it is set beforehand, the player frames another part of the same picture.</summary>
    public string? File { get; set; }

    /// <summary>A picture from the album that is already framed, and only has to be cut out.</summary>
    public Picture? Framed { get; init; }

    /// <summary>Called when the player wants to choose another picture than <see cref="Framed"/>.</summary>
    public Action? OnPickAgain { get; init; }

    /// <summary>The finished photo, or null if the player left. Owned by the caller.</summary>
    public Picture? Photo { get; internal set; }

    /// <summary>Whether the file chosen from the album couldn't be read as a picture.</summary>
    public bool WasUnreadable { get; internal set; }
}
