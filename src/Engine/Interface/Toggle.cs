using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A switch with two states. In a group it is one of several options.</summary>
public sealed class Toggle : Control, IClick
{
    [Setup] private bool isOn;
    [Setup] private ToggleGroup? group;
    [Setup] private Picture? on;
    [Setup] private SceneObject? mark;
    [Setup] private InteractionList onChanged = new();

    /// <summary>Raised when the toggle was switched on or off, by the player or by code.</summary>
    public event Action<bool>? Changed;

    /// <summary>
    /// Whether the toggle is on. Switching it on switches off the others in its group. Code can also switch off the last one;
    /// the player can't if the group needs one.
    /// </summary>
    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            UpdateAppearance();
            if (value) group.Alive()?.SwitchOffAllBut(this);
            onChanged.InvokeAll();
            Changed.Raise(value);
        }
    }

    /// <summary>The group in which the toggle is one of several options; null if it stands alone.</summary>
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Remove(this);
            group = value;
            if (IsCreated) group?.Add(this);
        }
    }

    protected override void OnCreated() => group?.Add(this);

    protected override void OnDestroyed() => group?.Remove(this);

    void IClick.OnClick(Press press)
    {
        if (!isOn || group.Alive()?.MustStayOn(this) != true) IsOn = !isOn;
    }

    internal override void UpdateAppearance()
    {
        base.UpdateAppearance();
        Get<Image>()?.Replacement = isOn ? on : null;
        mark.Alive()?.Active = isOn;
    }
}
