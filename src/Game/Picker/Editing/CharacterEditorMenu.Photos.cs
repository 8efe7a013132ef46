using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.Diy.Imaging;
using static Game.Diy.People.CreateCharacterFromImages;

namespace Game.Picker.Editing;

// Another photo for a part or a face: from the camera or the album. Eating takes two, and is asked about twice.
public sealed partial class CharacterEditorMenu
{
    private const string Eating = nameof(BodyPartLabels.EatMouthOpen); // also the name of the whole expression
    private const string MouthClosed = nameof(BodyPartLabels.EatMouthClose);

    [Setup] private PickOrClickImageOverlay secondaryOptionsOverlay = null!;
    [Setup] private Label pickImageOverlayText = null!;
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private ImagePreviewer imagePreviewer = null!;
    [Setup] private CharacterImageEditor imageEditor = null!;
    [Setup] private SceneObject actualOverlay = null!;
    [Setup] private InteractionList clickImageEvents = new();
    [Setup] private InteractionList clickImageForAnimationEvents = new();

    private string? lastSelectedBodyPartLabel;
    private string characterLabel = ""; // the photo is for this

    /// <summary>The part that was chosen last gets another photo.</summary>
    [Operation]
    public void CaptureImage() => RequestForPart(ClickImage);

    /// <summary>The same for a face on the film strip.</summary>
    [Operation]
    public void CaptureImageForAnimation() => RequestForPart(ClickImageForAnimation);

    /// <summary>She learns an expression.</summary>
    [Operation]
    public void TakeImageforExpressions(string label)
    {
        characterLabel = label;
        DeselectPart();
        HideMenus();
        Offer(label == Eating ? MouthClosed : label, ClickImage, PickImage);
    }

    /// <summary>The second photo for eating: the mouth is open now.</summary>
    public void TakeImageForEatMouthOpenExpressions()
    {
        DeselectPart();
        Offer(Eating, ClickImageAlternate, PickImageAlternate);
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
        Offer(part, onCamera, PickImage);
    }

    /// <summary>Camera or album?</summary>
    private void Offer(string part, Action onCamera, Action onAlbum)
    {
        pickImageOverlayText.Text = $"Pick for {DisplayNameOf(part)}";
        imageEditor.ShowPart(part, DisplayNameOf(part));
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
        ExpectPhoto();
        imageEditor.SetupPickImage(TakeImageForEatMouthOpenExpressions);
        imageEditor.OnCameraEnabled(characterLabel, DisplayNameOf(characterLabel));
    }

    private void SetupArCameraForEatMouthClose()
    {
        ExpectPhoto();
        imageEditor.MoveNext();
    }

    private IEnumerator<Wait> ChoosePicture(Action<Picture> onFramed)
    {
        ExpectPhoto();
        var choice = Devices.PictureChooser.Choose();
        yield return choice;
        Picture? picture = null;
        yield return photoDesk.ReadOrExplain(choice.Result, its => picture = its);
        if (picture is null)
        {
            imageEditor.OnResetAndDestroy();
            yield break;
        }
        imagePreviewer.OnShowDisplayImage(picture, onFramed, OnPreviewOverlayClosed, shouldUseSquareHighlight: true, useCharacterHighlighter: false, SubjectOf(characterLabel).ToString());
        yield return Wait.While(() => imagePreviewer.IsShown);
        picture.Destroy();
    }

    private void OnScreenshotTaken(Picture framed) => imageEditor.OnFlowInitialized(characterLabel, framed, TakeImageForEatMouthOpenExpressions, PickImage);

    private void OnScreenShotTakenAlternate(Picture framed) => imageEditor.MoveNextPickImage(framed, PickImageAlternate);

    /// <summary>The player doesn't want the picture after all.</summary>
    private void OnPreviewOverlayClosed() => imageEditor.OnResetAndDestroy();

    /// <summary>Neither camera nor album.</summary>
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

    /// <summary>The mat makes room until there is a photo, or none.</summary>
    private void ExpectPhoto()
    {
        StopExpecting();
        if (characterLabel == Eating) imageEditor.OnNewHeadImagesCreated += ChangeHeadImages;
        else imageEditor.OnEditImageCreated += ChangeImageInBodyPart;
        imageEditor.OnResetEvent += ResetUIAfterImageCapture;
        actualOverlay.Active = resetButton.Object.Active = false;
    }

    private void StopExpecting()
    {
        imageEditor.OnNewHeadImagesCreated -= ChangeHeadImages;
        imageEditor.OnEditImageCreated -= ChangeImageInBodyPart;
        imageEditor.OnResetEvent -= ResetUIAfterImageCapture;
    }

    /// <summary>It is hers, here and everywhere.</summary>
    private void ChangeImageInBodyPart(Picture photo) => ChangeHeadImages(new Dictionary<string, Picture> { [characterLabel] = photo });

    private void ChangeHeadImages(IReadOnlyDictionary<string, Picture> photos)
    {
        if (createCharacter.Alive() is not { } rig) return;
        foreach (var (label, photo) in photos) rig.AddImageToBodyPart(label, photo, shouldScale: true);
        if (!IsNew) rig.SaveEditedImages(imagesEdited: true); // none can be taken again
        KeepPlaces();
        if (!IsExpression(characterLabel))
        {
            rig.SelectObject(characterLabel);
            editCharacterScale?.SetSelectable(characterLabel);
        }
        UpdateAnimatonSelectionMenus();
        ResetUIAfterImageCapture(shouldShowAnimationEditionMenu: true);
        TellGallery();
    }

    private void ResetUIAfterImageCapture(bool shouldShowAnimationEditionMenu)
    {
        StopExpecting();
        actualOverlay.Active = resetButton.Object.Active = true;
        if (shouldShowAnimationEditionMenu && IsExpression(characterLabel)) StartAnimationEditing(characterLabel);
    }
}
