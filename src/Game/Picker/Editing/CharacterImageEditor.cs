using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;
using static Game.Diy.People.CreateCharacterFromImages;

namespace Game.Picker.Editing;

/// <summary>
/// Takes the photo of a part for the character editor. Eating needs two photos, which are reported together.
/// Each of those can be skipped; if the player goes back, neither is used.
/// </summary>
public sealed class CharacterImageEditor : Component
{
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private List<string> listOfHeadSprites = []; // the faces for eating, in the order in which they are photographed
    [Setup] private SceneObject currentPartNameTextGO = null!; // shows which part is wanted, on all screens
    [Setup] private Label bodyPartText = null!;
    [Setup] private Image partImage = null!;
    [Setup] private Dictionary<string, Picture> partPictures = [];
    [Setup] private Button skipButton = null!;

    private readonly Dictionary<string, Picture> newHeadSpritesMap = [];
    private int? currentEnumerator; // the index of the face for eating that is to be photographed
    private Routine? capturing;
    private Action? _pickImageCallBack;

    /// <summary>Raised with the new photo. The handler has to release it.</summary>
    public event Action<Picture>? OnEditImageCreated;

    /// <summary>Raised with the photos for eating, by face.</summary>
    public event Action<IReadOnlyDictionary<string, Picture>>? OnNewHeadImagesCreated;

    /// <summary>Raised with false when there won't be any photo.</summary>
    public event Action<bool>? OnResetEvent;

    protected override void OnCreated() => skipButton.OnClick += OnSkipTakingImage;

    protected override void OnDestroyed()
    {
        skipButton.Alive()?.OnClick -= OnSkipTakingImage;
        DiscardEatingPhotos();
    }

    /// <summary>Photographs a part with the camera.</summary>
    public void OnCameraEnabled(string characterLabel, string actualDisplayName)
    {
        ShowPart(characterLabel, actualDisplayName);
        if (StartEatingPhotos(characterLabel)) MoveNext();
        else Capture(new PhotoRequest(spriteMasker) { Subject = GetSubject(characterLabel) }, OnConfirmedForEdit);
    }

    /// <summary>Cuts a part out of a picture from the album.</summary>
    /// <param name="OnPickImage">Called to ask for the second picture, if two are needed.</param>
    /// <param name="OnPickImageOriginal">Called to choose another picture instead.</param>
    public void OnFlowInitialized(string characterLabel, Picture texture, Action OnPickImage, Action OnPickImageOriginal)
    {
        SetupPickImage(OnPickImage);
        OnPickeImageEnabled(characterLabel, texture, OnPickImageOriginal);
    }

    public void OnPickeImageEnabled(string characterLabel, Picture texture, Action OnPickImageOriginal)
    {
        if (StartEatingPhotos(characterLabel)) MoveNextPickImage(texture, OnPickImageOriginal);
        else Capture(FromAlbum(texture, OnPickImageOriginal), OnConfirmedForEdit);
    }

    public void SetupPickImage(Action OnPickImage) => _pickImageCallBack = OnPickImage;

    /// <summary>Takes the next photo for eating with the camera.</summary>
    public void MoveNext()
    {
        if (currentEnumerator is { } index) CaptureHead(index, new PhotoRequest(spriteMasker) { Subject = PhotoSubject.Face });
    }

    /// <summary>Cuts the next photo for eating out of a picture from the album.</summary>
    public void MoveNextPickImage(Picture texture, Action OnRepickImage)
    {
        if (currentEnumerator is { } index) CaptureHead(index, FromAlbum(texture, OnRepickImage));
        else texture.Destroy();
    }

    /// <summary>Leaves a face for eating without a photo. The photo that is being taken is then for the next face.</summary>
    public void OnSkipTakingImage()
    {
        if (currentEnumerator is not { } skipped) return;
        if (skipped + 1 < listOfHeadSprites.Count)
        {
            ShowHead(skipped + 1);
            return;
        }
        StopRoutine(capturing);
        photoTaker.Leave();
        if (newHeadSpritesMap.Count > 0) ReportEatingPhotos();
        else OnResetAndDestroy();
    }

    /// <summary>Shows which part is wanted, whatever screen is open.</summary>
    public void ShowPart(string label, string displayName)
    {
        currentPartNameTextGO.Active = true;
        bodyPartText.Text = displayName;
        partImage.Picture = partPictures.GetValueOrDefault(label);
    }

    /// <summary>Stops taking photos when the player goes back.</summary>
    public void OnResetAndDestroy()
    {
        StopRoutine(capturing);
        photoTaker.Leave();
        currentPartNameTextGO.Active = false;
        DiscardEatingPhotos();
        OnResetEvent.Raise(false);
    }

    private PhotoRequest FromAlbum(Picture framed, Action onPickAgain) => new(spriteMasker) { Framed = framed, OnPickAgain = onPickAgain };

    private bool StartEatingPhotos(string label)
    {
        DiscardEatingPhotos();
        if (label != nameof(BodyPartLabels.EatMouthOpen)) return false;
        currentEnumerator = 0;
        return true;
    }

    private void CaptureHead(int index, PhotoRequest request)
    {
        ShowHead(index);
        Capture(request, OnConfirmedForEditHead);
    }

    private void ShowHead(int index)
    {
        currentEnumerator = index;
        skipButton.Object.Active = true;
        var label = listOfHeadSprites[index];
        ShowPart(label, label switch
        {
            nameof(BodyPartLabels.EatMouthOpen) => "Eat Mouth Open",
            nameof(BodyPartLabels.EatMouthClose) => "Eat Mouth Close",
            _ => label
        });
    }

    private void Capture(PhotoRequest request, Action<Picture> onConfirmed)
    {
        StopRoutine(capturing);
        capturing = StartRoutine(Take());

        IEnumerator<Wait> Take()
        {
            yield return photoTaker.Take(request);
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
        var index = currentEnumerator!.Value;
        newHeadSpritesMap[listOfHeadSprites[index]] = photo;
        currentPartNameTextGO.Active = skipButton.Object.Active = false;
        if (index + 1 == listOfHeadSprites.Count)
        {
            ReportEatingPhotos();
            return;
        }
        currentEnumerator = index + 1;
        StartRoutine(WaitAndPickNewImage());
    }

    private void ReportEatingPhotos()
    {
        var photos = newHeadSpritesMap.ToDictionary();
        newHeadSpritesMap.Clear();
        DiscardEatingPhotos();
        currentPartNameTextGO.Active = false;
        OnNewHeadImagesCreated.Raise(photos);
    }

    private IEnumerator<Wait> WaitAndPickNewImage()
    {
        yield return Wait.Frame;
        _pickImageCallBack?.Invoke();
    }

    private void DiscardEatingPhotos()
    {
        foreach (var photo in newHeadSpritesMap.Values) photo.Destroy();
        newHeadSpritesMap.Clear();
        currentEnumerator = null;
        skipButton.Alive()?.Object.Active = false;
    }
}
