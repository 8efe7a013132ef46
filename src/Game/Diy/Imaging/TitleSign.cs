using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Diy.Imaging;

/// <summary>Hangs over the finder and the album's frame, and tells what is wanted: with a picture, or with its word if it has none.</summary>
public sealed class TitleSign : Component
{
    [Setup] private Image icon = null!;
    [Setup] private TextTemplate titleText = null!; // with a gap for the {title}
    [Setup] private Dictionary<string, Picture> pictures = [];

    public void Show(string title)
    {
        Object.Active = !string.IsNullOrWhiteSpace(title);
        icon.Picture = pictures.GetValueOrDefault(title);
        titleText.Object.Active = icon.Picture is null;
        titleText.Reset().Replace("{title}", title);
    }
}
