using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.Diy.Imaging;
using static Game.Diy.People.CreateCharacterFromImages;

namespace Game.Picker.Editing;

// New photos for a part or a face, from the camera or the album. Eating needs two photos, which are asked for one after the other.
public sealed partial class CharacterEditorMenu
{
    private const string Eating = nameof(BodyPartLabels.EatMouthOpen); // also the name of the whole expression
    private const string MouthClosed = nameof(BodyPartLabels.EatMouthClose);

    [Setup] private PickOrClickImageOverlay secondaryOptionsOverlay = null!;
    [Setup] private Label pickImageOverlayText = null!;
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private ImagePreviewer imagePreviewer = null!;
    [Setup] private CharacterImageEditor imageEditor = null!;
    [Setup] private SceneObject actualOverlay = null!;
    [Setup] private InteractionList clickImageEvents = new();
    [Setup] private InteractionList clickImageForAnimationEvents = new();

    private string? lastSelectedBodyPartLabel;
    private string characterLabel = ""; // the part or expression that the photo is for

    /// <summary>Asks for a new photo of the part that was selected last.</summary>
    [Operation]
    public void CaptureImage() => RequestForPart(ClickImage);

    /// <summary>Asks for a new photo of the chosen face on the film strip.</summary>
    [Operation]
    public void CaptureImageForAnimation() => RequestForPart(ClickImageForAnimation);

    /// <summary>Adds an expression to the character, for which a photo is needed.</summary>
    [Operation]
    public void TakeImageforExpressions(string label)
    {
        characterLabel = label;
        DeselectPart();
        HideMenus();
        AskForSource(label == Eating ? MouthClosed : label, ClickImage, PickImage);
    }

    /// <summary>Asks for the second photo for eating, with an open mouth.</summary>
    public void TakeImageForEatMouthOpenExpressions()
    {
        DeselectPart();
        AskForSource(Eating, ClickImageAlternate, PickImageAlternate);
    }

    public void ClickImage()
    {
        SetUpARCamera();
        clickImageEvents.InvokeAll();
    }

    public void ClickImageForAnimation()
    {
        SetUpARCamera();
        clickImageForAnimationEvents.InvokeAll();
    }

    public void ClickImageAlternate()
    {
        SetupArCameraForEatMouthClose();
        clickImageEvents.InvokeAll();
    }

    public void PickImage() => StartRoutine(ChoosePicture(OnScreenshotTaken));

    public void PickImageAlternate() => StartRoutine(ChoosePicture(OnScreenShotTakenAlternate));

    private void RequestForPart(Action onCamera)
    {
        DeselectPart();
        if (lastSelectedBodyPartLabel is not { } part)
        {
            selectionText.Text = "Please select a body part to edit";
            return;
        }
        characterLabel = part;
        animationEditorMenu.ResetAnimation();
        AskForSource(part, onCamera, PickImage);
    }

    /// <summary>Asks whether to use the camera or the album.</summary>
    private void AskForSource(string part, Action onCamera, Action onAlbum)
    {
        pickImageOverlayText.Text = $"Pick for {GetDisplayName(part)}";
        imageEditor.ShowPart(part, GetDisplayName(part));
        secondaryOptionsOverlay.Show();
        secondaryOptionsOverlay.Initialize(() => Choose(onCamera), () => Choose(onAlbum));
        secondaryOptionsOverlay.OnOverlayDismissedEvent += ReseEatingAnimation;
    }

    private void Choose(Action chosen)
    {
        StopAsking();
        secondaryOptionsOverlay.DismissOverlay();
        chosen();
    }

    private void SetUpARCamera()
    {
        HideForPhoto();
        imageEditor.SetupPickImage(TakeImageForEatMouthOpenExpressions);
        imageEditor.OnCameraEnabled(characterLabel, GetDisplayName(characterLabel));
    }

    private void SetupArCameraForEatMouthClose()
    {
        HideForPhoto();
        imageEditor.MoveNext();
    }

    private IEnumerator<Wait> ChoosePicture(Action<Picture> onFramed)
    {
        HideForPhoto();
        var choice = Devices.PictureChooser.Choose();
        yield return choice;
        Picture? picture = null;
        yield return photoTaker.ReadOrExplain(choice.Result, loaded => picture = loaded);
        if (picture is null)
        {
            imageEditor.OnResetAndDestroy();
            yield break;
        }
        imagePreviewer.OnShowDisplayImage(
            picture, onFramed, OnPreviewOverlayClosed, shouldUseSquareHighlight: true, useCharacterHighlighter: false,
            GetSubject(characterLabel).ToString());
        yield return Wait.While(() => imagePreviewer.IsShown);
        picture.Destroy();
    }

    private void OnScreenshotTaken(Picture framed) =>
        imageEditor.OnFlowInitialized(characterLabel, framed, TakeImageForEatMouthOpenExpressions, PickImage);

    private void OnScreenShotTakenAlternate(Picture framed) => imageEditor.MoveNextPickImage(framed, PickImageAlternate);

    /// <summary>Called when the player doesn't want to use the picture.</summary>
    private void OnPreviewOverlayClosed() => imageEditor.OnResetAndDestroy();

    /// <summary>Called when the player has chosen neither the camera nor the album.</summary>
    private void ReseEatingAnimation()
    {
        StopAsking();
        imageEditor.OnResetAndDestroy();
    }

    private void StopAsking()
    {
        secondaryOptionsOverlay.OnOverlayDismissedEvent -= ReseEatingAnimation;
        pickImageOverlayText.Text = "";
    }

    /// <summary>Hides the editor until there is a photo, or the player gives up.</summary>
    private void HideForPhoto() => actualOverlay.Active = resetButton.Object.Active = false;

    private void ChangeImageInBodyPart(Picture photo) => ChangeHeadImages(new Dictionary<string, Picture> { [characterLabel] = photo });

    private void ChangeHeadImages(IReadOnlyDictionary<string, Picture> photos)
    {
        if (createCharacter.Alive() is not { } rig) return;
        foreach (var (label, photo) in photos) rig.AddImageToBodyPart(label, photo, shouldScale: true);
        if (!IsNew)
        {
            SetPortrait(TakePortrait());
            rig.SaveEditedImages(imagesEdited: true); // at once, because photos can't be taken again
        }
        SavePlacements();
        if (!IsExpression(characterLabel))
        {
            rig.SelectObject(characterLabel);
            placementEditor?.IncludeCounterpart(characterLabel);
        }
        animationEditorMenu.UpdateFrames();
        UpdateAnimatonSelectionMenus();
        ResetUIAfterImageCapture(shouldShowAnimationEditionMenu: true);
        rig.PhotoCharacter.MarkUploadAsChanged();
    }

    private void ResetUIAfterImageCapture(bool shouldShowAnimationEditionMenu)
    {
        actualOverlay.Active = resetButton.Object.Active = true;
        if (shouldShowAnimationEditionMenu && IsExpression(characterLabel)) StartAnimationEditing(characterLabel);
    }
}
