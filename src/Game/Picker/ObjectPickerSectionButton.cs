using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Tells the panel of things that its tab was pressed, also if that page is in front already, behind the menu of packs.</summary>
public sealed class ObjectPickerSectionButton : Component
{
    [Setup] private SceneObject? selection; // shown while it is the one

    public static event Action<ObjectPickerSectionButton>? OnClickEvent;

    /// <summary>The page that it stands for.</summary>
    public string SectionName => Get<TabButton>()!.SectionName;

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    public void SetSelected(bool state) => selection?.Active = state;

    private void OnClick() => OnClickEvent.Raise(this);
}
