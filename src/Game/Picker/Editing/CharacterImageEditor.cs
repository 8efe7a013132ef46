using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;
using static Game.Diy.People.CreateCharacterFromImages;

namespace Game.Picker.Editing;

/// <summary>
/// Takes the photo of one part of somebody for the mat. Eating takes two, one after the other, which are handed on together.
/// Each of them can be skipped; whoever turns back on the way gets none.
/// </summary>
public sealed class CharacterImageEditor : Component
{
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private List<string> listOfHeadSprites = []; // what eating takes, in this order
    [Setup] private SceneObject currentPartNameTextGO = null!; // tells on all screens what is wanted
    [Setup] private Label bodyPartText = null!;
    [Setup] private Image partImage = null!;
    [Setup] private Dictionary<string, Picture> partPictures = [];
    [Setup] private Button skipButton = null!;

    private readonly Dictionary<string, Picture> newHeadSpritesMap = [];
    private int? currentEnumerator; // the photo for eating that is wanted now
    private Routine? capturing;
    private Action? _pickImageCallBack;

    /// <summary>The photo is there. It belongs to whoever hears this.</summary>
    public event Action<Picture>? OnEditImageCreated;

    /// <summary>The photos for eating are there.</summary>
    public event Action<IReadOnlyDictionary<string, Picture>>? OnNewHeadImagesCreated;

    /// <summary>Nothing comes of it.</summary>
    public event Action<bool>? OnResetEvent;

    protected override void OnCreated() => skipButton.OnClick += OnSkipTakingImage;

    protected override void OnDestroyed()
    {
        skipButton.Alive()?.OnClick -= OnSkipTakingImage;
        ForgetPair();
    }

    /// <summary>Photographs a part with the camera.</summary>
    public void OnCameraEnabled(string characterLabel, string actualDisplayName)
    {
        ShowPart(characterLabel, actualDisplayName);
        if (BeginPair(characterLabel)) MoveNext();
        else Capture(new PhotoRequest(spriteMasker) { Subject = SubjectOf(characterLabel) }, OnConfirmedForEdit);
    }

    /// <summary>Cuts a part out of a picture from the album.</summary>
    /// <param name="OnPickImage">Asks for the second picture, if there are two.</param>
    /// <param name="OnPickImageOriginal">Chooses another one instead.</param>
    public void OnFlowInitialized(string characterLabel, Picture texture, Action OnPickImage, Action OnPickImageOriginal)
    {
        SetupPickImage(OnPickImage);
        OnPickeImageEnabled(characterLabel, texture, OnPickImageOriginal);
    }

    public void OnPickeImageEnabled(string characterLabel, Picture texture, Action OnPickImageOriginal)
    {
        if (BeginPair(characterLabel)) MoveNextPickImage(texture, OnPickImageOriginal);
        else Capture(FromAlbum(texture, OnPickImageOriginal), OnConfirmedForEdit);
    }

    public void SetupPickImage(Action OnPickImage) => _pickImageCallBack = OnPickImage;

    /// <summary>The next photo for eating comes from the camera.</summary>
    public void MoveNext()
    {
        if (currentEnumerator is { } next) CaptureHead(next, new PhotoRequest(spriteMasker) { Subject = PhotoSubject.Face });
    }

    /// <summary>The next photo for eating comes from the album.</summary>
    public void MoveNextPickImage(Picture texture, Action OnRepickImage)
    {
        if (currentEnumerator is { } next) CaptureHead(next, FromAlbum(texture, OnRepickImage));
        else texture.Destroy();
    }

    /// <summary>This face does without a photo of its own: whatever lies before the camera is for the next one.</summary>
    public void OnSkipTakingImage()
    {
        if (currentEnumerator is not { } skipped) return;
        if (skipped + 1 < listOfHeadSprites.Count)
        {
            ShowHead(skipped + 1);
            return;
        }
        StopRoutine(capturing);
        photoDesk.Leave();
        if (newHeadSpritesMap.Count > 0) HandOnPair();
        else OnResetAndDestroy();
    }

    /// <summary>Tells what is wanted, whatever screen is open.</summary>
    public void ShowPart(string label, string displayName)
    {
        currentPartNameTextGO.Active = true;
        (bodyPartText.Text, partImage.Picture) = (displayName, partPictures.GetValueOrDefault(label));
    }

    /// <summary>The player turns back.</summary>
    public void OnResetAndDestroy()
    {
        StopRoutine(capturing);
        photoDesk.Leave();
        currentPartNameTextGO.Active = false;
        ForgetPair();
        OnResetEvent.Raise(false);
    }

    private PhotoRequest FromAlbum(Picture framed, Action onPickAgain) => new(spriteMasker) { Framed = framed, OnPickAgain = onPickAgain };

    private bool BeginPair(string label)
    {
        ForgetPair();
        if (label != nameof(BodyPartLabels.EatMouthOpen)) return false;
        currentEnumerator = 0;
        return true;
    }

    private void CaptureHead(int position, PhotoRequest request)
    {
        ShowHead(position);
        Capture(request, OnConfirmedForEditHead);
    }

    private void ShowHead(int position)
    {
        currentEnumerator = position;
        skipButton.Object.Active = true;
        var label = listOfHeadSprites[position];
        ShowPart(label, label switch { nameof(BodyPartLabels.EatMouthOpen) => "Eat Mouth Open", nameof(BodyPartLabels.EatMouthClose) => "Eat Mouth Close", _ => label });
    }

    private void Capture(PhotoRequest request, Action<Picture> onConfirmed)
    {
        StopRoutine(capturing);
        capturing = StartRoutine(Take());

        IEnumerator<Wait> Take()
        {
            yield return photoDesk.Take(request);
            if (request.Photo is { } photo) onConfirmed(photo);
            else OnResetAndDestroy();
        }
    }

    private void OnConfirmedForEdit(Picture photo)
    {
        currentPartNameTextGO.Active = false;
        OnEditImageCreated.Raise(photo);
    }

    private void OnConfirmedForEditHead(Picture photo)
    {
        var taken = currentEnumerator!.Value;
        newHeadSpritesMap[listOfHeadSprites[taken]] = photo;
        currentPartNameTextGO.Active = skipButton.Object.Active = false;
        if (taken + 1 == listOfHeadSprites.Count)
        {
            HandOnPair();
            return;
        }
        currentEnumerator = taken + 1;
        StartRoutine(WaitAndPickNewImage());
    }

    private void HandOnPair()
    {
        var taken = newHeadSpritesMap.ToDictionary();
        newHeadSpritesMap.Clear();
        ForgetPair();
        currentPartNameTextGO.Active = false;
        OnNewHeadImagesCreated.Raise(taken);
    }

    private IEnumerator<Wait> WaitAndPickNewImage()
    {
        yield return Wait.Frame;
        _pickImageCallBack?.Invoke();
    }

    private void ForgetPair()
    {
        foreach (var photo in newHeadSpritesMap.Values) photo.Destroy();
        newHeadSpritesMap.Clear();
        currentEnumerator = null;
        skipButton.Alive()?.Object.Active = false;
    }
}
