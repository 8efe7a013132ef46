using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>Shows what was made of one kind, the newest first. A touch shows it large, beside the room; an empty place leads to the camera.</summary>
public abstract class MadeTray : Component
{
    [Setup] private Picture filledCell = null!;
    [Setup] private Picture emptyCell = null!;

    [Setup] protected ObjectOverlay objectOverlay { get; private set; } = null!;

    /// <summary>How many were made; the last one is the newest.</summary>
    protected abstract int Count { get; }

    protected IReadOnlyList<Button> Cells { get; private set; } = [];

    protected override void OnCreated()
    {
        Cells = Object.AllBelow<Button>();
        for (var i = 0; i < Cells.Count; i++)
        {
            var place = i;
            Cells[i].OnClick += () => Choose(place);
        }
    }

    /// <summary>Something may have been made or thrown away since.</summary>
    protected override void OnEnabled()
    {
        var count = Count;
        for (var i = 0; i < Cells.Count; i++)
        {
            Cells[i].Get<Image>()!.Picture = i < count ? filledCell : emptyCell;
            Cells[i].Object.Children[0].Get<Image>()!.Picture = i < count ? PhotoOf(count - 1 - i) : null;
        }
    }

    protected abstract Picture? PhotoOf(int index);

    protected abstract void ShowLarge(int index);

    protected abstract void OpenCamera();

    private void Choose(int place)
    {
        var count = Count;
        if (place >= count) OpenCamera();
        else
        {
            FindAbove<Trellum.UI.Overlay>()?.Dismiss();
            ShowLarge(count - 1 - place);
        }
    }
}
