using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>A tab of the create screen. Its section is visible while the tab is selected.</summary>
public sealed class CreateScreenButton : Component, IPointerUp
{
    private const string SELECTED_ANIM_BOOL = "Selected";
    private const string PressedTrigger = "Pressed";

    [Setup] private Button button = null!;
    [Setup] private SceneObject sectionGO = null!;
    [Setup] private Image? buttonImage;
    [Setup] private Picture? selectedSprite;
    [Setup] private Picture? unselectedSprite;
    [Setup] private Label? buttonText;
    [Setup] private Color pressedTextColor = Color.White;
    [Setup] private Color unselectedTextColor = Color.White;

    private CreateScreenOverlay? parentOverlay;
    private Animator? animator;

    /// <summary>Raised when a tab is tapped, even if it was selected already.</summary>
    public static event Action? OnCreateScreenSectionSwitchedEvent;

    public bool isSelected { get; private set; }

    protected override void OnEnabled()
    {
        if (isSelected) animator?.SetFlag(SELECTED_ANIM_BOOL, true);
    }

    public void Initialize(CreateScreenOverlay overlay)
    {
        parentOverlay = overlay;
        button.OnClick += OnSelected;
    }

    /// <summary>Selects the tab. Tutorials can call this before the screen was opened for the first time.</summary>
    [Operation]
    public void OnSelected()
    {
        parentOverlay ??= FindAbove<CreateScreenOverlay>();
        if (parentOverlay?.SwitchSections(this) == true) SetSelected(true);
        OnCreateScreenSectionSwitchedEvent.Raise();
    }

    public void Deselect() => SetSelected(false);

    public void SetButtonVisualStatus(bool isSelected)
    {
        animator ??= Get<Animator>();
        buttonImage?.Picture = isSelected ? selectedSprite : unselectedSprite;
        buttonText?.Color = isSelected ? pressedTextColor : unselectedTextColor;
        animator?.SetFlag(SELECTED_ANIM_BOOL, isSelected);
    }

    /// <summary>Removes the look of a pressed button, if the finger has left the tab before it was lifted.</summary>
    void IPointerUp.OnPointerUp(Press press)
    {
        if (!isSelected) animator?.ResetTrigger(PressedTrigger);
    }

    private void SetSelected(bool isOn)
    {
        isSelected = sectionGO.Active = isOn;
        SetButtonVisualStatus(isOn);
    }
}
