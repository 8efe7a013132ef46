using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// A stand-in for the dialog, which chooses the next picture of a folder, or none if it is empty.
/// If there is a file in place of the folder, the player may not choose pictures.
/// </summary>
internal sealed class FolderPictureChooser(PictureFolder pictures) : IPictureChooser
{
    private bool wasRefused;

    public bool IsAllowed => !wasRefused;

    public Load<string?> Choose()
    {
        wasRefused = pictures.IsBlocked;
        return Loads.FromResult(pictures.Take());
    }
}
