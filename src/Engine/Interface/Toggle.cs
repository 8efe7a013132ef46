using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A switch with two states. Alone it is on or off; in a group it is one of several to choose from.</summary>
public sealed class Toggle : Control, IClick
{
    [Setup] private bool isOn;
    [Setup] private ToggleGroup? group;
    [Setup] private Picture? on;
    [Setup] private SceneObject? mark;
    [Setup] private InteractionList onChanged = new();

    /// <summary>It went on or off, by the player or by code.</summary>
    public event Action<bool>? Changed;

    /// <summary>One that is switched on in a group switches off the others. Code can also switch off the last one; a player can't if the group wants one.</summary>
    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            ShowState();
            if (value) group.Alive()?.SwitchOffAllBut(this);
            onChanged.InvokeAll();
            Changed.Raise(value);
        }
    }

    /// <summary>The toggles among which it is one to choose.</summary>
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
        if (!isOn || group.Alive()?.Needs(this) != true) IsOn = !isOn;
    }

    internal override void ShowState()
    {
        base.ShowState();
        Get<Image>()?.Instead = isOn ? on : null;
        mark.Alive()?.Active = isOn;
    }
}
