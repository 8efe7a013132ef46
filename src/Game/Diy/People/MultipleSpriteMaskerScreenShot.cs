using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Collects the photos of somebody's parts, as they come, and makes her out of them in the end. Each is written down at once.</summary>
public sealed class MultipleSpriteMaskerScreenShot : Component
{
    [Setup] private PhotoPeopleMaker peopleMaker = null!;

    private CreateCharacterFromImages? createCharacter;
    private string maskName = "";

    /// <summary>A photo has found its place.</summary>
    public event Action? OnImageSetEvent;

    /// <summary>The part that the next photo shows.</summary>
    public void setMaskName(string name) => maskName = name;

    public void AddSprite(Picture texture)
    {
        createCharacter ??= peopleMaker.Make(PhotoPerson.Begin(peopleMaker.DiyObjectType, V3B.Preset.Medium)).Get<CreateCharacterFromImages>()!;
        createCharacter.AddImageToBodyPart(maskName, texture, shouldScale: true);
        peopleMaker.GenerateName();
        peopleMaker.Keep(createCharacter.Person);
        OnImageSetEvent.Raise();
    }

    /// <summary>There are no more photos. Without any, nobody comes of it.</summary>
    public void OnCharacterCreated()
    {
        if (TakeCharacter() is { } person) peopleMaker.BringIntoRoom(person);
    }

    /// <summary>The next photo begins somebody new. Who was begun stays one of the people.</summary>
    [Operation]
    public void ResetSpriteMasker() => TakeCharacter();

    /// <summary>Nobody wants her.</summary>
    public void ResetAndDestroy()
    {
        if (TakeCharacter() is { } person) peopleMaker.Discard(person);
    }

    private PhotoPerson? TakeCharacter()
    {
        var person = createCharacter?.Person;
        createCharacter?.Object.Destroy();
        createCharacter = null;
        peopleMaker.EndNaming();
        return person;
    }
}
