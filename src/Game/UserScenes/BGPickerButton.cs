using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;

namespace Game.UserScenes;

/// <summary>A sample of a wall or floor. Switching it on previews the look.</summary>
public sealed class BGPickerButton : Component
{
    [Setup] private LookSample icon = null!;
    [Setup] private Toggle toggle = null!;
    [Setup] private SceneObject? arrow;
    [Setup] private SceneObject? colorIcon;
    [Setup] private InteractionList onSelected = new();
    [Setup] private InteractionList onDeselected = new();

    private Action<Skin>? callback;
    private bool isUpdating; // whether the toggle is being updated by code, not by the player

    public Skin skin { get; private set; } = null!;

    /// <summary>Whether the wall or floor has this look now.</summary>
    public bool IsChosen => toggle.IsOn;

    /// <summary>Whether the look can be painted.</summary>
    public bool isPaintColor => skin.CanRecolor;

    public void Initialize(Skin look, Action<Skin> onChosen)
    {
        skin = look;
        callback = onChosen;
        Object.Name = look.Name;
        colorIcon?.Active = look.CanRecolor;
        icon.Show(look.Icon, Color.White);
        toggle.Group = Object.Parent?.FindAbove<ToggleGroup>();
        toggle.Changed += OnToggled;
    }

    /// <summary>Selects the look as if the sample had been pressed.</summary>
    public void ForceSelect() => toggle.IsOn = true;

    public void ToggleButton(bool makeButtonInteractable) => toggle.Interactable = makeButtonInteractable;

    public void ToggleArrow(bool showArrow) => arrow?.Active = showArrow;

    /// <summary>Updates whether the sample is marked as chosen, and its colour.</summary>
    internal void Show(bool isChosen, Color color)
    {
        isUpdating = true;
        toggle.IsOn = isChosen;
        if (isPaintColor) icon.Show(skin.Icon, color);
        isUpdating = false;
    }

    private void OnToggled(bool isOn)
    {
        if (isOn && !isUpdating) callback.Raise(skin);
        (isOn ? onSelected : onDeselected).InvokeAll();
    }
}
