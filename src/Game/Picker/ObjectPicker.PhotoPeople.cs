using Engine.Objects;

namespace Game.Picker;

// Making a character from a photo. The catalogue only asks for it; the open place has the camera and handles the events.
public sealed partial class ObjectPicker
{
    /// <summary>Raised when the player wants to photograph a new character.</summary>
    public static event Action? OnAddDiyCharacterEvent;

    /// <summary>Raised when the player wants to choose a picture of a new character.</summary>
    public static event Action? OnAddDiyPickedImageCharacterEvent;

    [Operation]
    public void StartCapture()
    {
        TryPlayCloseAnimation();
        OnAddDiyCharacterEvent.Raise();
    }

    [Operation]
    public void StartPickImage()
    {
        TryPlayCloseAnimation();
        OnAddDiyPickedImageCharacterEvent.Raise();
    }

    private bool TryPlayCloseAnimation()
    {
        if (characterAnimator is not { IsActiveAndEnabled: true } animator || !animator.HasTrigger(CloseTrigger)) return false;
        animator.SetTrigger(CloseTrigger);
        return true;
    }
}
