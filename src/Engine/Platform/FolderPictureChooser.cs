using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// A stand-in for the dialog, which chooses the next picture of a folder, or none if it is empty.
/// A file in place of the folder denies access.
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
