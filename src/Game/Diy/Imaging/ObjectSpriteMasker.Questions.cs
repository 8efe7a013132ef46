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
    private const float TimeBeforeQuestion = 0.8f;
    private const float TimeOfTap = 0.25f;
    private const float TimeToLook = 0.5f;
    private const int MostAdjustments = 2; // afterwards, another photo is suggested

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

    private bool saidYes;
    private int adjustIterationCount;
    private float lastAdjustedRangeValue; // restored if the player rejects the change

    /// <summary>Raised after an adjustment, when the player has had a moment to look at the result.</summary>
    internal event Action? OnImageBGRemovedEvent;

    /// <summary>Whether too much was removed. A small toy that is cut out well leaves few pixels, too, but in one piece.</summary>
    private bool isTooMuchGone;

    /// <summary>Removes a little less of the background, without asking.</summary>
    [Operation]
    public void AutoAdjustImage()
    {
        if (HasPhoto && Range > 0) StartRoutine(AdjustByHand());
    }

    protected override void RemoveBackdrop()
    {
        base.RemoveBackdrop();
        isTooMuchGone = removedFactor > adjustRemovedPixelFactor && !ImageProcessor.IsInOnePiece(WorkingCopy!);
    }

    /// <summary>Restores the picture from before the last change.</summary>
    protected virtual void ResetImage()
    {
        Range = lastAdjustedRangeValue;
        RemoveBackdrop();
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
            yield return Wait.Seconds(TimeOfTap);
            ShowFinger(fingerDown);
            yield return Wait.Seconds(TimeOfTap);
            while (Range > target)
            {
                Range = MathF.Max(target, Range - fingerSpeed * Time.Delta);
                yield return Wait.Frame;
            }
            ShowFinger(fingerUp);
            yield return Wait.Seconds(TimeOfTap);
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
        if (saidYes) yield return StartRoutine(AdjustOnceMore());
    }

    /// <summary>Asks all questions about one photo.</summary>
    private IEnumerator<Wait> OfferToCutLess(ConfirmOverlay offer)
    {
        retakeButton.Interactable = false;
        var firstRange = Range;
        var end = Time.Now + TimeBeforeQuestion;
        yield return Wait.Until(() => Pointer.WentDown || Time.Now >= end);
        if (Time.Now < end)
        {
            SwitchButtons(true); // don't interrupt a player who is already doing something
            yield break;
        }
        yield return Ask(offer, WonderingPose);
        if (saidYes) yield return StartRoutine(AdjustOnceMore());
        if (saidYes && isTooMuchGone && adjustIterationCount < rangeAdjustMaxIterations && Range > 0)
            yield return StartRoutine(ShowReadjustPrompt());
        if (!saidYes) SwitchButtons(true); // the picture stays as it is
        else
            yield return StartRoutine(isTooMuchGone && adjustIterationCount >= MostAdjustments
                ? SuggestAnotherPhoto(firstRange)
                : ShowKeepImageMessage());
    }

    private IEnumerator<Wait> AdjustOnceMore()
    {
        adjustIterationCount++;
        return Adjust();
    }

    private IEnumerator<Wait> AdjustByHand()
    {
        yield return StartRoutine(Adjust());
        SwitchButtons(true);
    }

    private IEnumerator<Wait> Adjust()
    {
        SwitchButtons(false);
        yield return StartRoutine(ShowAdjustingAnimation());
        yield return StartRoutine(FinishAutoAdjust());
    }

    /// <summary>Updates the picture to the slider's new value, and gives the player a moment to look.</summary>
    private IEnumerator<Wait> FinishAutoAdjust()
    {
        yield return StartRoutine(UpdateImage_Coroutine());
        yield return Wait.Seconds(TimeToLook);
        OnImageBGRemovedEvent.Raise();
    }

    private IEnumerator<Wait> ShowKeepImageMessage()
    {
        SwitchButtons(false);
        if (keepImageConfirmOverlay is not null) yield return Ask(keepImageConfirmOverlay);
        if (saidYes)
        {
            lastAdjustedRangeValue = Range;
            if (!Settings.GetFlag(StorageKeys.CAMERA_INSTRUCTIONS_MESSAGE))
                yield return StartRoutine(WaitAndShowCameraInstructionsMessage());
        }
        else ResetImage();
        SwitchButtons(true);
    }

    /// <summary>
    /// Suggests another photo. If the player declines, the picture from before all questions is restored:
    /// later ones may show mostly background.
    /// </summary>
    private IEnumerator<Wait> SuggestAnotherPhoto(float firstRange)
    {
        adjustIterationCount = 0;
        saidYes = false;
        if ((isPickedImage ? repickConfirmOverlay : retakeConfirmOverlay) is { } suggestion) yield return Ask(suggestion);
        if (saidYes)
        {
            OnRetakePhoto();
            cameraInstructionOverlay?.Show();
            yield break;
        }
        lastAdjustedRangeValue = firstRange;
        ResetImage();
        SwitchButtons(true);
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
        saidYes = false;
        question.Show(() => saidYes = true, characterTrigger: pose);
        return Wait.While(() => question.Overlay.IsOverlayActive);
    }

    private void ShowFinger(SceneObject? shown)
    {
        foreach (var finger in (ReadOnlySpan<SceneObject?>)[fingerUp, fingerDown]) finger.Show(finger == shown);
    }
}
