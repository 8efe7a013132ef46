using Engine.Interface;
using Engine.Objects;
using Game.App;

namespace Game.Map.House;

/// <summary>A room on the plan of the house.</summary>
public sealed class GrandmaHouseBlueprintButton : Component
{
    [Setup] private SceneObject? highlightParent;
    [Setup] private SceneObject? lockOverlay;

    private Button? actualButton;
    private Action<GrandmaHouseBlueprintButton>? onClickCallback;

    protected override void OnCreated() => actualButton = Get<Button>();

    public void Initialize(Action<GrandmaHouseBlueprintButton> onClick) => onClickCallback = onClick;

    [Operation]
    public void OnButtonPress() => onClickCallback?.Invoke(this);

    /// <summary>Marks the room in which the player is. The mark is drawn in front of the neighbouring rooms.</summary>
    public void ShowHighlight()
    {
        highlightParent.Show(true);
        Object.SiblingIndex = int.MaxValue;
    }

    public void RemoveHighlight() => highlightParent.Show(false);

    public void ToggleActualButtons(bool isOn)
    {
        if ((actualButton ?? Get<Button>()) is { } button) button.Interactable = isOn;
    }

    /// <summary>Shows or hides the lock. Doesn't change whether the room can be entered.</summary>
    public void ShowLock(bool isOn) => lockOverlay.Show(isOn);
}
