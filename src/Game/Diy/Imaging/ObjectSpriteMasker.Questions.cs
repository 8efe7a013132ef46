using Engine.Input;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.Imaging;

// If hardly anything is left of a photo, offers to remove less: an animated finger moves the slider back, and the player judges the result.
public partial class ObjectSpriteMasker
{
    private const string WonderingPose = "Wondering";
    private const float QuestionDelay = 0.8f;
    private const float TapDuration = 0.25f;
    private const float ResultDelay = 0.5f;
    private const int MaxAdjustments = 2; // afterwards, another photo is suggested

    [Setup] private float rangeAdjustStep = 0.05f;
    [Setup] private int rangeAdjustMaxIterations = 1;
    [Setup] private float adjustRemovedPixelFactor = 0.86f;
    [Setup] private float fingerSpeed = 0.25f; // slider units per second
    [Setup] private SceneObject? fingerUp;
    [Setup] private SceneObject? fingerDown;
    [Setup] private ConfirmOverlay? adjustConfirmOverlay;
    [Setup] private ConfirmOverlay? readjustConfirmOverlay;
    [Setup] private ConfirmOverlay? keepImageConfirmOverlay;
    [Setup] private ConfirmOverlay? retakeConfirmOverlay;
    [Setup] private ConfirmOverlay? repickConfirmOverlay;
    [Setup] private Overlay? cameraInstructionOverlay;
    [Setup] private Overlay? cameraInstructionMessageOverlay;

    private bool isConfirmed;
    private int adjustIterationCount;
    private float lastAdjustedRangeValue; // restored if the player rejects the change

    /// <summary>Raised after an adjustment, when the player has had a moment to look at the result.</summary>
    internal event Action? OnImageBGRemovedEvent;

    /// <summary>Whether too much was removed. A small toy that is cut out well leaves few pixels, too, but in one piece.</summary>
    private bool isTooMuchRemoved;

    /// <summary>Removes a little less of the background, without asking.</summary>
    [Operation]
    public void AutoAdjustImage()
    {
        if (HasPhoto && Range > 0) StartRoutine(AdjustWithoutAsking());
    }

    protected override void RemoveBackground()
    {
        base.RemoveBackground();
        isTooMuchRemoved = removedFactor > adjustRemovedPixelFactor && !ImageProcessor.IsInOnePiece(WorkingCopy!);
    }

    /// <summary>Restores the picture from before the last change.</summary>
    protected virtual void ResetImage()
    {
        Range = lastAdjustedRangeValue;
        RemoveBackground();
        ContinueProcessing();
    }

    /// <summary>Moves the slider back, with an animated finger.</summary>
    protected virtual IEnumerator<Wait> ShowAdjustingAnimation()
    {
        OnAutoAdjustAnimationStart();
        try
        {
            var target = MathF.Max(0, Range - rangeAdjustStep);
            ShowFinger(fingerUp);
            yield return Wait.Seconds(TapDuration);
            ShowFinger(fingerDown);
            yield return Wait.Seconds(TapDuration);
            while (Range > target)
            {
                Range = MathF.Max(target, Range - fingerSpeed * Time.Delta);
                yield return Wait.Frame;
            }
            ShowFinger(fingerUp);
            yield return Wait.Seconds(TapDuration);
        }
        finally
        {
            ShowFinger(null);
            OnAutoAdjustAnimationFinished();
        }
    }

    /// <summary>Asks whether to remove even less, if still hardly anything is left.</summary>
    protected virtual IEnumerator<Wait> ShowReadjustPrompt()
    {
        if (readjustConfirmOverlay is null) yield break;
        lastAdjustedRangeValue = Range;
        yield return Ask(readjustConfirmOverlay, WonderingPose);
        if (isConfirmed) yield return StartRoutine(AdjustOnceMore());
    }

    /// <summary>Asks all questions about one photo.</summary>
    private IEnumerator<Wait> OfferToRemoveLess(ConfirmOverlay offer)
    {
        retakeButton.Interactable = false;
        var firstRange = Range;
        var end = Time.Now + QuestionDelay;
        yield return Wait.Until(() => Pointer.WentDown || Time.Now >= end);
        if (Time.Now < end)
        {
            SetButtonsEnabled(true); // don't interrupt a player who is already doing something
            yield break;
        }
        yield return Ask(offer, WonderingPose);
        if (isConfirmed) yield return StartRoutine(AdjustOnceMore());
        if (isConfirmed && isTooMuchRemoved && adjustIterationCount < rangeAdjustMaxIterations && Range > 0)
            yield return StartRoutine(ShowReadjustPrompt());
        if (!isConfirmed) SetButtonsEnabled(true); // the picture stays as it is
        else
        {
            yield return StartRoutine(isTooMuchRemoved && adjustIterationCount >= MaxAdjustments
                ? SuggestAnotherPhoto(firstRange)
                : ShowKeepImageMessage());
        }
    }

    private IEnumerator<Wait> AdjustOnceMore()
    {
        adjustIterationCount++;
        return Adjust();
    }

    private IEnumerator<Wait> AdjustWithoutAsking()
    {
        yield return StartRoutine(Adjust());
        SetButtonsEnabled(true);
    }

    private IEnumerator<Wait> Adjust()
    {
        SetButtonsEnabled(false);
        yield return StartRoutine(ShowAdjustingAnimation());
        yield return StartRoutine(FinishAutoAdjust());
    }

    /// <summary>Updates the picture to the slider's new value, and gives the player a moment to look.</summary>
    private IEnumerator<Wait> FinishAutoAdjust()
    {
        yield return StartRoutine(UpdateImage_Coroutine());
        yield return Wait.Seconds(ResultDelay);
        OnImageBGRemovedEvent.Raise();
    }

    private IEnumerator<Wait> ShowKeepImageMessage()
    {
        SetButtonsEnabled(false);
        if (keepImageConfirmOverlay is not null) yield return Ask(keepImageConfirmOverlay);
        if (isConfirmed)
        {
            lastAdjustedRangeValue = Range;
            if (!Settings.GetFlag(StorageKeys.CAMERA_INSTRUCTIONS_MESSAGE))
                yield return StartRoutine(WaitAndShowCameraInstructionsMessage());
        }
        else ResetImage();
        SetButtonsEnabled(true);
    }

    /// <summary>
    /// Suggests another photo. If the player declines, the picture from before all questions is restored:
    /// later ones may show mostly background.
    /// </summary>
    private IEnumerator<Wait> SuggestAnotherPhoto(float firstRange)
    {
        adjustIterationCount = 0;
        isConfirmed = false;
        if ((isPickedImage ? repickConfirmOverlay : retakeConfirmOverlay) is { } suggestion) yield return Ask(suggestion);
        if (isConfirmed)
        {
            OnRetakePhoto();
            cameraInstructionOverlay?.Show();
            yield break;
        }
        lastAdjustedRangeValue = firstRange;
        ResetImage();
        SetButtonsEnabled(true);
    }

    /// <summary>Explains how to take better photos, only once.</summary>
    private IEnumerator<Wait> WaitAndShowCameraInstructionsMessage()
    {
        yield return Wait.Frame;
        cameraInstructionOverlay?.Show();
        cameraInstructionMessageOverlay?.Show();
        Settings.SetFlag(StorageKeys.CAMERA_INSTRUCTIONS_MESSAGE, true);
    }

    /// <summary>Asks a question and waits until it is closed. The answer is no unless the player confirms.</summary>
    private Wait Ask(ConfirmOverlay question, string pose = "")
    {
        isConfirmed = false;
        question.Show(() => isConfirmed = true, characterTrigger: pose);
        return Wait.While(() => question.Overlay.IsOverlayActive);
    }

    private void ShowFinger(SceneObject? shown)
    {
        foreach (var finger in (ReadOnlySpan<SceneObject?>)[fingerUp, fingerDown]) finger.Show(finger == shown);
    }
}
