using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;

namespace Game.UserScenes;

/// <summary>A sample of a wallpaper or a floor. Switched on, it is tried on.</summary>
public sealed class BGPickerButton : Component
{
    [Setup] private LookSample icon = null!;
    [Setup] private Toggle toggle = null!;
    [Setup] private SceneObject? arrow;
    [Setup] private SceneObject? colorIcon;
    [Setup] private InteractionList onSelected = new();
    [Setup] private InteractionList onDeselected = new();

    private Action<Skin>? callback;
    private bool isShowing; // what was chosen elsewhere

    public Skin skin { get; private set; } = null!;

    /// <summary>Its look is on the wall or the floor already.</summary>
    public bool IsChosen => toggle.IsOn;

    /// <summary>It can be painted.</summary>
    public bool isPaintColor => skin.CanRecolor;

    public void Initialize(Skin look, Action<Skin> onChosen)
    {
        (skin, callback) = (look, onChosen);
        Object.Name = look.Name;
        colorIcon?.Active = look.CanRecolor;
        icon.Show(look.Icon, Color.White);
        toggle.Group = Object.Parent?.FindAbove<ToggleGroup>();
        toggle.Changed += OnToggled;
    }

    /// <summary>As if it had been pressed.</summary>
    public void ForceSelect() => toggle.IsOn = true;

    public void ToggleButton(bool makeButtonInteractable) => toggle.Interactable = makeButtonInteractable;

    public void ToggleArrow(bool showArrow) => arrow?.Active = showArrow;

    /// <summary>Shows whether its look is on the wall, and in which paint.</summary>
    internal void Show(bool isChosen, Color paint)
    {
        isShowing = true;
        toggle.IsOn = isChosen;
        if (isPaintColor) icon.Show(skin.Icon, paint);
        isShowing = false;
    }

    private void OnToggled(bool isOn)
    {
        if (isOn && !isShowing) callback.Raise(skin);
        (isOn ? onSelected : onDeselected).InvokeAll();
    }
}
