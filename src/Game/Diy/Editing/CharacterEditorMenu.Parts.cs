using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Gallery;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.Diy.Editing;

// A part is chosen on her or by its card. Fingers lay it elsewhere, which can be undone, and it can get another photo.
public sealed partial class CharacterEditorMenu
{
    private const double TimeOfFace = 0.35;
    private const float Margin = 23; // of the frame around what is chosen

    // Eating takes two photos. Both come, or none.
    private static readonly string[] eating = [nameof(CreateCharacterFromImages.BodyPartLabels.EatMouthClose), nameof(CreateCharacterFromImages.BodyPartLabels.EatMouthOpen)];

    [Setup] private Button resetButton = null!;
    [Setup] private Button takePhotoButton = null!;
    [Setup] private Button pickPhotoButton = null!;
    [Setup] private List<PartButton> partButtons = [];
    [Setup] private CharacterBodyPartSwitcher bodyPartSwitcher = null!;
    [Setup] private SceneObject faceButtons = null!;
    [Setup] private Image selectedFrame = null!;
    [Setup] private Image characterParentBoundaryUIRect = null!; // no part may leave it
    [Setup] private Picture card = null!;
    [Setup] private Picture chosenCard = null!;
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;

    private readonly UndoManager<CharacterEditorUndoData> undoManager = new();
    private string? selectedPart;
    private Routine? playingFace;
    private bool isPhotographing;

    private static bool IsFace(string part) => part is "Blinking" or "EatMouthOpen" or "EatMouthClose" or "Laugh" or "Smile";

    protected override void OnLateFrame()
    {
        if (selectedPart is null || createCharacter.Alive() is not { } rig) return;
        var seen = rig.GetBodyPart(selectedPart)!.Get<Sprite>()!.Bounds;
        if (seen.IsEmpty) seen = rig.FaceSprite.Bounds; // a face that has no photo yet
        var (frame, unit) = (Frame.Of(selectedFrame.Object), selectedFrame.Object.Scale);
        frame.Size = seen.Size / unit + new Vector2(2 * Margin);
        selectedFrame.Object.Position = new Vector3(seen.Center, selectedFrame.Object.Position.Z);
    }

    /// <summary>Puts the part that was laid elsewhere last back to where it was. Photos stay.</summary>
    [Operation]
    public void ResetTransforms()
    {
        if (!undoManager.CanUndo || createCharacter is null) return;
        var last = undoManager.UndoAndReturnAction();
        Person.SetPlace(last.modifiedGameObjectLabel, last.modifiedTransform);
        resetButton.Interactable = undoManager.CanUndo;
    }

    /// <summary>Shows the faces that she can make, or puts them away.</summary>
    [Operation]
    public void ToggleFaces()
    {
        SelectPart(null);
        ShowFaces(!faceButtons.Active);
    }

    /// <summary>Takes a photo of the chosen part.</summary>
    [Operation]
    public void CaptureImage() => Photograph(isFromAlbum: false);

    /// <summary>Takes one of the player's own pictures for it.</summary>
    [Operation]
    public void PickImage() => Photograph(isFromAlbum: true);

    private void ShowFaces(bool areShown) => faceButtons.Active = areShown;

    private void OnObjectSelected(SceneObject part)
    {
        if (createCharacter is not null && part.Get<Characters.CharacterLabel>() is { } label) SelectPart($"{label.BodyLabel}");
    }

    private void SelectPart(string? part)
    {
        if (part == selectedPart || createCharacter.Alive() is not { } rig) return;
        selectedPart = part;
        StopRoutine(playingFace);
        if (part is not null && IsFace(part)) rig.SetupCharacterForAnimationEditing(part);
        else rig.SetUpCharacterForEditing();
        transformationPlugin.SetShouldDeselect(true);
        if (part is null) transformationPlugin.Deselect();
        else rig.SelectObject(part);
        transformationPlugin.SetShouldDeselect(false);
        if (part is null) bodyPartSwitcher.Deactivate();
        else bodyPartSwitcher.Activate(part);
        ShowSelection();
    }

    private void ShowSelection()
    {
        foreach (var its in partButtons) its.button.Get<Image>()!.Picture = its.part == selectedPart ? chosenCard : card;
        selectedFrame.Object.Active = takePhotoButton.Interactable = pickPhotoButton.Interactable = selectedPart is not null;
        resetButton.Interactable = undoManager.CanUndo;
    }

    /// <summary>The fingers have left a part. One that is out of reach comes back.</summary>
    private void OnObjectTransformed(bool shouldRemoveFromUploadLibrary)
    {
        if (selectedPart is null || createCharacter?.GetBodyPart(selectedPart) is not { } part) return;
        var before = Person.GetPlace(selectedPart);
        if (!IsWithin(part.Get<Sprite>()!.Bounds, characterParentBoundaryUIRect.Bounds))
        {
            Person.SetPlace(selectedPart, before);
            return;
        }
        undoManager.AddActionToUndoStack(new CharacterEditorUndoData(selectedPart, before));
        Person.SetPlace(selectedPart, new TransformData(part.LocalPosition, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(part.LocalAngle)), part.LocalScale));
        resetButton.Interactable = true;
        if (shouldRemoveFromUploadLibrary) UploadedObjectLibrary.RemoveFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(Person.Id), isScene: false);
    }

    private static bool IsWithin(Bounds part, Bounds area) =>
        part.Min.X >= area.Min.X && part.Min.Y >= area.Min.Y && part.Max.X <= area.Max.X && part.Max.Y <= area.Max.Y;

    private void Photograph(bool isFromAlbum)
    {
        if (selectedPart is { } part && !isPhotographing) StartRoutine(TakePhotos(part, isFromAlbum));
    }

    private IEnumerator<Wait> TakePhotos(string part, bool isFromAlbum)
    {
        var photos = new List<(string Part, Picture Photo)>();
        var wanted = eating.Contains(part) ? eating : [part];
        isPhotographing = true;
        SelectPart(null);
        try
        {
            foreach (var next in wanted)
            {
                var request = new PhotoRequest(spriteMasker) { IsFromAlbum = isFromAlbum, Title = next };
                yield return photoDesk.Take(request);
                if (request.Photo is not { } photo) break;
                photos.Add((next, photo));
            }
        }
        finally { isPhotographing = false; }
        if (photos.Count < wanted.Length || createCharacter.Alive() is not { } rig)
        {
            foreach (var (_, photo) in photos) photo.Destroy();
            yield break;
        }
        foreach (var (label, photo) in photos) rig.AddImageToBodyPart(label, photo, shouldScale: true);
        if (!IsNew) rig.SavePhotos(); // none can be taken again
        SelectPart(part);
        if (IsFace(part)) playingFace = StartRoutine(PlayFace(rig, wanted));
    }

    /// <summary>As she will make it in the room, until a finger wants something else.</summary>
    private static IEnumerator<Wait> PlayFace(CreateCharacterFromImages rig, string[] faces)
    {
        while (!rig.IsGone)
        {
            foreach (var face in faces)
            {
                rig.SetupCharacterForAnimationEditing(face);
                yield return Wait.Seconds(TimeOfFace);
            }
            rig.SetUpCharacterForEditing();
            yield return Wait.Seconds(TimeOfFace);
        }
    }

    /// <summary>A part, and how it lay before; nothing, if nobody had moved it.</summary>
    private readonly record struct CharacterEditorUndoData(string modifiedGameObjectLabel, TransformData? modifiedTransform);

    /// <summary>The card of a part.</summary>
    public sealed class PartButton
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Button button { get; private set; } = null!;
    }
}
