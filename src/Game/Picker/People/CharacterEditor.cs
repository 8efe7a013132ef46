using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.Characters;
using Game.Picker.Editing;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.People;

/// <summary>Lists own characters in a <see cref="CharacterPicker"/>, and opens the editor for them.</summary>
public sealed class CharacterEditor : Component
{
    [Setup] private CharacterPicker? characterPicker;
    [Setup] private CharacterEditorMenu? characterEditorMenu;
    [Setup] private SceneObject? gameCanvas;

    private readonly HashSet<DIYObject> diyObjects = []; // those whose deletion is observed
    private CameraZoom? cameraZoom;

    protected override void OnCreated() => cameraZoom = Camera.Main?.Get<CameraZoom>();

    protected override void OnDestroyed()
    {
        foreach (var diyObject in diyObjects) diyObject.onDiyObjectDeletedEvent -= OnDiyObjectDeleted;
    }

    /// <summary>Opens the editor for a character.</summary>
    [Operation]
    public void Initialize(DiyObjectType diyObjectType, string characterName)
    {
        cameraZoom.Alive()?.ResetZoom();
        gameCanvas?.Active = true;
        characterEditorMenu?.Initialize(diyObjectType, characterName);
        characterPicker?.Dismiss();
    }

    /// <summary>Lists an own character until it is deleted. One that is a single picture can't be edited, and isn't listed.</summary>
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
