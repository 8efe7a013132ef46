using Engine.Interface;
using Engine.Objects;

namespace Game.Picker;

/// <summary>Tells the panel of things that its tab was pressed.</summary>
public sealed class ObjectPickerSectionButton : Component
{
    [Setup] private SceneObject? selection; // shown while it is the one

    public static event Action<ObjectPickerSectionButton>? OnClickEvent;

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    public void SetSelected(bool state) => selection?.Active = state;

    private void OnClick() => OnClickEvent.Raise(this);
}
