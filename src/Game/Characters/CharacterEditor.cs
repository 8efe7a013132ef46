using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.Diy.Editing;
using Game.WorldModel.Made;

namespace Game.Characters;

/// <summary>Leads to the workshop for people made from photos, and keeps the list of them up to date.</summary>
public sealed class CharacterEditor : Component
{
    [Setup] private CharacterPicker? characterPicker;
    [Setup] private CharacterEditorMenu characterEditorMenu = null!;
    [Setup] private SceneObject gameCanvas = null!;

    private readonly HashSet<DIYObject> diyObjects = []; // those that may still be thrown away
    private CameraZoom? cameraZoom;

    protected override void OnCreated() => cameraZoom = Camera.Main?.Get<CameraZoom>();

    protected override void OnDestroyed()
    {
        foreach (var diyObject in diyObjects) diyObject.onDiyObjectDeletedEvent -= OnDiyObjectDeleted;
    }

    /// <summary>Opens the workshop for one person.</summary>
    [Operation]
    public void Initialize(DiyObjectType diyObjectType, string characterName)
    {
        cameraZoom.Alive()?.ResetZoom();
        gameCanvas.Active = true;
        characterEditorMenu.Initialize(diyObjectType, characterName);
        characterPicker?.Dismiss();
    }

    /// <summary>Offers a person to be changed. Those who come with the game, and those who are a single picture, can't be.</summary>
    [Operation]
    public void AddCharacter(Character character)
    {
        if (character.Get<DIYObject>() is not { Type: not DiyObjectType.SingleCharacter } diyObject || !diyObjects.Add(diyObject)) return;
        characterPicker?.AddCharacter(character);
        diyObject.onDiyObjectDeletedEvent += OnDiyObjectDeleted;
    }

    private void OnDiyObjectDeleted(DIYObject diyObject)
    {
        diyObject.onDiyObjectDeletedEvent -= OnDiyObjectDeleted;
        diyObjects.Remove(diyObject);
        if (diyObject.Get<Character>() is { } character) characterPicker?.HideCharacter(character);
    }
}
