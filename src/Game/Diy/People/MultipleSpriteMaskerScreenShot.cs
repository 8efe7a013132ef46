using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Builds a character from single photos, each of which is saved at once, and brings it into the room.</summary>
public sealed class MultipleSpriteMaskerScreenShot : Component
{
    [Setup] private PhotoCharacterCreator peopleMaker = null!;

    private CreateCharacterFromImages? createCharacter;
    private string maskName = "";

    /// <summary>Raised when a photo was added.</summary>
    public event Action? OnImageSetEvent;

    /// <summary>Sets the part that the next photo shows.</summary>
    public void setMaskName(string name) => maskName = name;

    public void AddSprite(Picture texture)
    {
        createCharacter ??= peopleMaker.CreateBody(PhotoCharacter.CreateNew(peopleMaker.DiyObjectType, V3B.Preset.Medium))
            .Get<CreateCharacterFromImages>()!;
        createCharacter.AddImageToBodyPart(maskName, texture, shouldScale: true);
        peopleMaker.GenerateName();
        peopleMaker.Save(createCharacter.PhotoCharacter);
        OnImageSetEvent.Raise();
    }

    /// <summary>Brings the character into the room. Does nothing if there were no photos.</summary>
    public void OnCharacterCreated()
    {
        if (TakeCharacter() is { } character) peopleMaker.SpawnInPlace(character);
    }

    /// <summary>Begins a new character with the next photo. The current one is kept.</summary>
    [Operation]
    public void ResetSpriteMasker() => TakeCharacter();

    /// <summary>Deletes the current character.</summary>
    public void ResetAndDestroy()
    {
        if (TakeCharacter() is { } character) peopleMaker.Discard(character);
    }

    private PhotoCharacter? TakeCharacter()
    {
        var character = createCharacter?.PhotoCharacter;
        createCharacter?.Object.Destroy();
        createCharacter = null;
        peopleMaker.EndNaming();
        return character;
    }
}
