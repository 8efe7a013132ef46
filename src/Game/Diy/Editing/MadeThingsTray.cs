using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.Picker;
using Game.WorldModel.Made;

namespace Game.Diy.Editing;

/// <summary>Shows what was made of one kind, the newest first. A touch shows it large, beside the room; an empty place leads to the camera.</summary>
public sealed class MadeThingsTray : Component
{
    [Setup] private ObjectCreator maker = null!;
    [Setup] private ObjectOverlay objectOverlay = null!;
    [Setup] private List<Button> cells = [];
    [Setup] private Picture filledCell = null!;
    [Setup] private Picture emptyCell = null!;

    protected override void OnCreated()
    {
        for (var i = 0; i < cells.Count; i++)
        {
            var place = i;
            cells[i].OnClick += () => Choose(place);
        }
    }

    /// <summary>Something may have been made or thrown away since.</summary>
    protected override void OnEnabled()
    {
        var made = maker.MadeThings;
        for (var i = 0; i < cells.Count; i++)
        {
            var photo = i < made.Count ? made[^(i + 1)].Display : null;
            cells[i].Get<Image>()!.Picture = photo is null ? emptyCell : filledCell;
            cells[i].Object.Children[0].Get<Image>()!.Picture = photo;
        }
    }

    private void Choose(int place)
    {
        var made = maker.MadeThings;
        if (place >= made.Count) maker.OnCameraEnabled();
        else
        {
            FindAbove<Trellum.UI.Overlay>()?.Dismiss();
            ShowLarge(made[^(place + 1)].Name);
        }
    }

    private void ShowLarge(string name)
    {
        if (ObjectPicker.ObjectInstance?.GetOwnButton(name) is not { } cell || DiyCreatorList.Create(maker.DiyObjectType, name) is not { } thing) return;
        objectOverlay.Initialize(thing, cell);
        thing.Destroy();
    }
}
