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
    [Setup] private Dictionary<string, string> twins = []; // what a mirror shows on the other side

    private string title = "";
    private bool isInMirror;

    /// <summary>The finder shows the child as a mirror does: an arm on the left of the photo is on its right.</summary>
    public bool IsInMirror
    {
        set
        {
            isInMirror = value;
            Show(title);
        }
    }

    public void Show(string title)
    {
        this.title = title;
        Object.Active = !string.IsNullOrWhiteSpace(title);
        icon.Picture = pictures.GetValueOrDefault(isInMirror ? twins.GetValueOrDefault(title, title) : title);
        titleText.Object.Active = icon.Picture is null;
        titleText.Reset().Replace("{title}", title);
    }
}
