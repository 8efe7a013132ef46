using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Tells the panel of things that its tab was pressed, also if that page is in front already, behind the menu of packs.</summary>
public sealed class ObjectPickerSectionButton : Component
{
    [Setup] private SceneObject? selection; // shown while it is the one

    [Setup] private Image icon = null!;

    private Picture? roomSign;

    public static event Action<ObjectPickerSectionButton>? OnClickEvent;

    /// <summary>The page that it stands for.</summary>
    public string SectionName => Get<TabButton>()!.SectionName;

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    public void SetSelected(bool state) => selection?.Active = state;

    /// <param name="sign">The pack's own; without one the room's is there again.</param>
    public void ShowSign(Picture? sign)
    {
        roomSign ??= icon.Picture;
        icon.Picture = sign ?? roomSign;
    }

    private void OnClick() => OnClickEvent.Raise(this);
}
