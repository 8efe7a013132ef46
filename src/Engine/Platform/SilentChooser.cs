using Engine.Objects;

namespace Engine.Platform;

/// <summary>Takes the place of the dialog: chooses the next picture of a folder, or none if it is empty.</summary>
internal sealed class SilentChooser(PictureFolder pictures) : IPictureChooser
{
    public Load<string?> Choose() => Loads.From(pictures.Take());
}
