using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Diy.Imaging;

/// <summary>Shows over the viewfinder and the album's frame what to photograph: as a picture, or else as text.</summary>
public sealed class TitleSign : Component
{
    [Setup] private Image icon = null!;
    [Setup] private TextTemplate titleText = null!; // contains the placeholder {title}
    [Setup] private Dictionary<string, Picture> pictures = [];
    [Setup] private Dictionary<string, string> mirroredTitles = []; // titles that are swapped in a mirrored viewfinder

    private string title = "";
    private bool isMirrored;

    /// <summary>Whether the viewfinder is mirrored: the arm on the left of the photo appears on the right.</summary>
    public bool IsMirrored
    {
        set
        {
            isMirrored = value;
            Show(title);
        }
    }

    public void Show(string title)
    {
        this.title = title;
        Object.Active = !string.IsNullOrWhiteSpace(title);
        icon.Picture = pictures.GetValueOrDefault(isMirrored ? mirroredTitles.GetValueOrDefault(title, title) : title);
        titleText.Object.Active = icon.Picture is null;
        titleText.Reset().Replace("{title}", title);
    }
}
