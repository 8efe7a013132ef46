using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>What somebody wants a photo for, and the photo once it is there.</summary>
/// <param name="masker">Cuts it out.</param>
public sealed class PhotoRequest(SpriteMasker masker)
{
    public SpriteMasker Masker { get; } = masker;

    /// <summary>Chosen from the player's own pictures, not taken with the camera.</summary>
    public bool IsFromAlbum { get; init; }

    /// <summary>Stands above the screens. "Table" and "Chair" also choose the frame for a picture from the album.</summary>
    public string Title { get; init; } = "";

    /// <summary>A picture from the album is laid into a square; otherwise it may be wider.</summary>
    public bool IsSquare { get; init; } = true;

    /// <summary>For a person, a picture from the album is laid behind her outline.</summary>
    public PhotoSubject Subject { get; init; }

    /// <summary>What comes of it gets a name, which can be chosen beside the photo.</summary>
    public bool IsNamed { get; init; }

    /// <summary>What was chosen from the album. Whoever sets it before has the player frame another part of the same picture.</summary>
    public string? File { get; set; }

    /// <summary>Chosen from the album and framed already: only its backdrop is still there.</summary>
    public Picture? Framed { get; init; }

    /// <summary>Lets the player choose another one than that.</summary>
    public Action? OnPickAgain { get; init; }

    /// <summary>Cut out and confirmed; nothing if the player left. It belongs to whoever asked.</summary>
    public Picture? Photo { get; internal set; }

    /// <summary>What was chosen from the album is no picture, or a damaged one.</summary>
    public bool WasUnreadable { get; internal set; }
}
