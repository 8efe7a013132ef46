using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Reports presses of a section's tab, even if the section is open already behind the menu of packs.</summary>
public sealed class ObjectPickerSectionButton : Component
{
    [Setup] private SceneObject? selection; // shown while the section is open

    [Setup] private Image icon = null!;

    private Picture? defaultIcon;

    public static event Action<ObjectPickerSectionButton>? OnClickEvent;

    /// <summary>The name of the section that the tab opens.</summary>
    public string SectionName => Get<TabButton>()!.SectionName;

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    public void SetSelected(bool state) => selection?.Active = state;

    /// <param name="packIcon">The picture of the chosen pack; null for that of the section.</param>
    public void ShowIcon(Picture? packIcon)
    {
        defaultIcon ??= icon.Picture;
        icon.Picture = packIcon ?? defaultIcon;
    }

    private void OnClick() => OnClickEvent.Raise(this);
}
