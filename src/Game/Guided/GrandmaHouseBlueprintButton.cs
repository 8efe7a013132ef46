using Engine.Interface;
using Engine.Objects;

namespace Game.Guided;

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
        Switch(highlightParent, true);
        Object.SiblingIndex = int.MaxValue;
    }

    public void RemoveHighlight() => Switch(highlightParent, false);

    public void ToggleActualButtons(bool on)
    {
        if ((actualButton ?? Get<Button>()) is { } button) button.Interactable = on;
    }

    /// <summary>A locked room can be seen, but not entered.</summary>
    public void SetLocked(bool isLocked)
    {
        Switch(lockOverlay, isLocked);
        ToggleActualButtons(!isLocked);
    }

    private static void Switch(SceneObject? part, bool on)
    {
        if (part.Alive() is { } there) there.Active = on;
    }
}
