using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Trellum.UI;

/// <summary>A page that shows one picture.</summary>
public sealed class ImageSlide : Component
{
    [Setup] private Image image = null!;

    public Image DisplayImage => image;

    /// <summary>Fits the picture into its frame, if the frame has an <see cref="ImageAutoRescale"/>.</summary>
    public void Rescale() => image.Get<ImageAutoRescale>()?.Rescale();
}
