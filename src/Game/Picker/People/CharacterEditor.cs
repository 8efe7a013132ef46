using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.Characters;
using Game.Picker.Editing;
using Game.WorldModel.Made;

namespace Game.Picker.People;

/// <summary>Keeps a picker up to date with the people whom players make and throw away, and leads to the workshop where those from photos are changed.</summary>
public sealed class CharacterEditor : Component
{
    [Setup] private CharacterPicker? characterPicker;
    [Setup] private CharacterEditorMenu? characterEditorMenu;
    [Setup] private SceneObject? gameCanvas;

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
        gameCanvas?.Active = true;
        characterEditorMenu?.Initialize(diyObjectType, characterName);
        characterPicker?.Dismiss();
    }

    /// <summary>Offers a person whom a player made, as long as there is such a one. Those who are a single picture can't be changed.</summary>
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
