using Engine.Interface;
using Engine.Objects;

namespace Game.Picker;

/// <summary>Opens the menu of packs in the item catalogue.</summary>
public sealed class MorePackButton : Component
{
    protected override void OnCreated() => Get<Button>()!.OnClick += Open;

    private void Open() => FindAbove<ObjectPickerRedesigned>()?.OnPackButtonClicked();
}
