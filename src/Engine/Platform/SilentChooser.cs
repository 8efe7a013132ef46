using Engine.Objects;

namespace Engine.Platform;

/// <summary>Takes the place of the dialog: chooses the next picture of a folder, or none if it is empty. A file that lies in the place of the folder is a refusal.</summary>
internal sealed class SilentChooser(PictureFolder pictures) : IPictureChooser
{
    private bool wasRefused;

    public bool IsAllowed => !wasRefused;

    public Load<string?> Choose()
    {
        wasRefused = pictures.IsBlocked;
        return Loads.From(pictures.Take());
    }
}
