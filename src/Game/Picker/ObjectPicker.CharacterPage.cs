using Engine.Animation;
using Engine.Objects;
using Game.Characters;

namespace Game.Picker;

// What can be done on the page of people.
public sealed partial class ObjectPicker
{
    private const string CloseTrigger = "Down";

    [Setup] private Animator? characterAnimator; // its clip for "Down" closes the page at its end

    /// <summary>The player closed the page.</summary>
    public event Action? OnDismissedButtonPressEvent;

    public bool isHangerButtonPressed { get; private set; }

    /// <summary>The clothes of whoever stands in front can be changed now.</summary>
    public bool IsHangerButtonPressed => isHangerButtonPressed;

    public void OnCharacterPickerOpen() { }

    [Operation]
    public void OnBackButtonPressed()
    {
        if (characterAnimator is { IsActiveAndEnabled: true } animator && animator.HasTrigger(CloseTrigger)) animator.SetTrigger(CloseTrigger);
        else Hide();
        OnDismissedButtonPressEvent.Raise();
    }

    /// <summary>Brings a cell into sight, for somebody who is going home.</summary>
    public void ShowCharacter(CharacterPickerButton button)
    {
        if (!button.Child.IsActive) ScrollCharacter(button.Object.SiblingIndex);
    }
}
