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

    /// <summary>The player is in this room; its sign lies over the rooms around it.</summary>
    public void ShowHighlight()
    {
        highlightParent.Show(true);
        Object.SiblingIndex = int.MaxValue;
    }

    public void RemoveHighlight() => highlightParent.Show(false);

    public void ToggleActualButtons(bool on)
    {
        if ((actualButton ?? Get<Button>()) is { } button) button.Interactable = on;
    }

    /// <summary>A locked room can be seen, but not entered.</summary>
    public void ShowLock(bool on) => lockOverlay.Show(on);
}
