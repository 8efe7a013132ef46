using Engine.Objects;

namespace Game.Picker;

// Somebody new can come out of a photo. The page only asks for her: whoever has a camera in this place answers.
public sealed partial class ObjectPicker
{
    /// <summary>The player wants to photograph somebody.</summary>
    public static event Action? OnAddDiyCharacterEvent;

    /// <summary>The player has a picture of somebody.</summary>
    public static event Action? OnAddDiyPickedImageCharacterEvent;

    [Operation]
    public void StartCapture()
    {
        ClosePage();
        OnAddDiyCharacterEvent.Raise();
    }

    [Operation]
    public void StartPickImage()
    {
        ClosePage();
        OnAddDiyPickedImageCharacterEvent.Raise();
    }

    private bool ClosePage()
    {
        if (characterAnimator is not { IsActiveAndEnabled: true } animator || !animator.HasTrigger(CloseTrigger)) return false;
        animator.SetTrigger(CloseTrigger);
        return true;
    }
}
