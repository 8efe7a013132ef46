/*
 * Passes clicks on one tab to its group, with which it registers on start, and leaves tint and
 * selection to the caller of Paint.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>A button of a <see cref="TabGroup"/>.</summary>
public sealed class GalleryTabButton : Component
{
    [Setup] private TabGroup tabGroup = null!;
    [Setup] private string buttonID = "";
    [Setup] private Button tabButton = null!;
    [Setup] private Picture? selectedSprite;

    private Image background = null!;
    private Picture? idleSprite;

    public string ButtonID => buttonID;

    protected override void OnCreated() => tabButton.OnClick += OnButtonClick;

    protected override void OnDestroyed() => tabButton.OnClick -= OnButtonClick;

    protected override void OnStarted()
    {
        // Both fields are filled before subscribing, because Paint needs the image and the picture
        // it started with.
        background = Get<Image>()!;
        idleSprite = background.Picture;
        tabGroup.Subscribe(this);
    }

    internal void Paint(Color tint, bool isSelected)
    {
        background.Tint = tint;
        // Without a selected picture the idle one stays, so only the tint can differ.
        background.Picture = isSelected ? selectedSprite ?? idleSprite : idleSprite;
    }

    private void OnButtonClick() => tabGroup.OnTabSelected(this);
}
