/*
 * Connects a button to one section of a TabOverlay. The overlay calls Draw first, which stores the
 * owner and the section and subscribes to the button. A press then asks the owner's SwitchSections
 * whether the current tab changes; if so, the owner deselects the previous tab, and this one
 * selects itself and shows its section.
 */
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Trellum.UI;

/// <summary>The tab of a <see cref="TabSection"/>.</summary>
public class TabButton : Component
{
    private const string SELECTED_ANIM_BOOL = "TabSelected";

    [Setup] private Button actualButton = null!;
    [Setup] private Label? buttonText;
    [Setup] private Animator? animator;
    [Setup] private Image buttonImage = null!;
    [Setup] private Picture? defaultImage;
    [Setup] private Image button = null!;
    [Setup] private Color pressedColor = Color.White;
    [Setup] private Color unselectedColor = Color.White;
    [Setup] private bool shouldSwapSprites;
    [Setup] private Picture? selectedSprite;
    [Setup] private Picture? unselectedSprite;
    [Setup] private SceneObject? highlight;
    [Setup] private Color pressedTextColor = Color.White;
    [Setup] private Color unselectedTextColor = Color.White;

    private TabOverlay? tabOverlay;

    /// <summary>Raised when any tab is pressed, even if its section is shown already.</summary>
    public static event Action? OnSectionSwitchedEvent;

    protected Button ActualButton => actualButton;

    protected Label? ButtonText => buttonText;

    protected Image ButtonImage => buttonImage;

    public bool IsTabButtonSelected { get; private set; }

    public string SectionName { get; private set; } = "";

    /// <summary>The section that this tab shows.</summary>
    public TabSection? Section { get; private set; }

    public void Draw(string sectionName, TabSection section, TabOverlay owner, Picture? picture)
    {
        buttonText?.Text = sectionName;
        buttonImage.Picture = picture ?? defaultImage;
        Section = section;
        tabOverlay = owner;
        section.Draw(sectionName);
        SectionName = sectionName;
        SetButtonVisualStatus(false);
        // Removing the handler first keeps a single subscription if Draw is called again;
        // otherwise one press would raise OnSectionSwitchedEvent twice.
        actualButton.OnClick -= OnSelected;
        actualButton.OnClick += OnSelected;
    }

    [Operation]
    public void OnSelected()
    {
        OnSelectedWithoutSwitchedEvent();
        OnSectionSwitchedEvent.Raise();
    }

    public void OnSelectedWithoutSwitchedEvent()
    {
        // SwitchSections returns false if this tab is the current one already, so Select isn't
        // repeated. It raises OnSectionChangedEvent before it returns, so listeners run while
        // IsTabButtonSelected is still false.
        if (tabOverlay.Alive()?.SwitchSections(this, false) == true) Select();
    }

    /// <summary>
    /// Changes only this tab and its section. The overlay's current tab stays as it is, so a real
    /// switch has to go through OnSelected.
    /// </summary>
    public void Select()
    {
        IsTabButtonSelected = true;
        SetButtonVisualStatus(true);
        Section.Alive()?.Show();
    }

    /// <summary>
    /// The overlay calls this from SwitchSections while this tab still counts as its current one.
    /// </summary>
    public void Deselect()
    {
        IsTabButtonSelected = false;
        SetButtonVisualStatus(false);
        Section.Alive()?.Hide();
    }

    protected virtual void SetButtonVisualStatus(bool isSelected)
    {
        // In this mode only the tint shows the state; the highlight, text colour and animator flag
        // aren't touched.
        if (!shouldSwapSprites)
        {
            button.Tint = isSelected ? pressedColor : unselectedColor;
            return;
        }
        // The colours are swapped here: tabs with pictures of their own are darkened while they aren't selected.
        button.Picture = isSelected ? selectedSprite : unselectedSprite;
        button.Tint = isSelected ? unselectedColor : pressedColor;
        highlight.Alive()?.Active = isSelected;
        buttonText?.Color = isSelected ? pressedTextColor : unselectedTextColor;
        animator.Alive()?.SetFlag(SELECTED_ANIM_BOOL, isSelected);
    }
}
