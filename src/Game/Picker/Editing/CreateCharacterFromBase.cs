using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Gallery;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Picker.Editing;

/// <summary>
/// Makes people who are dressed instead of photographed: the player chooses a silhouette, dresses it in the dressing room and gives it a name.
/// They are known before a room is built, since they may live there.
/// </summary>
public sealed partial class CreateCharacterFromBase : Component
{
    private const float TimeToClose = 0.3f;

    [Setup] private List<BaseCharactersWithSprites> baseCharactersWithSprites = [];
    [Setup] private SceneObject? presetButtonParent;
    [Setup] private PresetCharacterPickerButton? presetButtonTemplate;
    [Setup] private SceneObject? diyCharacterButton;
    [Setup] private EnterNamePanel characterNamePanel = null!;
    [Setup] private List<SceneObject> uiElementsToToggle = [];
    [Setup] private DiyDefaultNames? diyDefaultNames;
    [Setup] private CharacterDataList? charactersList;

    private readonly Dictionary<string, Character> baseMap = [];
    private readonly HashSet<string> takenCharacterNames = [];
    private PresetCharacterSaveDataList? presetCharacterDataList;
    private Character? baseCharacter; // the one that is being dressed
    private Picture? displayImageTexture;
    private string? chosenName;

    /// <summary>The player has chosen a silhouette.</summary>
    public event Action? OnPresetSelectedEvent;

    private static CharacterCustomizationMenu? customizationMenu => CharacterCustomizationMenu.Instance;

    private static CharacterSpawner? Spawner => ObjectPickerDelegate.GetCharacterSpawner();

    protected override void OnCreated()
    {
        DIYObject.onDiyObjectDeletedStaticEvent += OnDIYObjectDeleted;
        SaveDownloadedObjects.OnCustomCharactersSavedEvent += AddDownloadedCharacter;
        foreach (var entry in baseCharactersWithSprites)
        {
            baseMap[entry.character.GetName()] = entry.character;
            AddButton(entry);
        }
        diyCharacterButton?.SiblingIndex = int.MaxValue;
    }

    protected override void OnEnabled() => IntroduceEverybody();

    /// <summary>By now there is a dressing room.</summary>
    protected override void OnStarted() => customizationMenu?.OnCustomizationMenuToggledEvent += RenewPortrait;

    protected override void OnDestroyed()
    {
        customizationMenu?.OnCustomizationMenuToggledEvent -= RenewPortrait;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDIYObjectDeleted;
        SaveDownloadedObjects.OnCustomCharactersSavedEvent -= AddDownloadedCharacter;
        customizationMenu?.DeregisterConfirmCallback(ApplyPresetCustomization);
    }

    /// <summary>The silhouette was chosen: she is dressed, named and comes into the place. Who turns back on the way leaves nothing.</summary>
    public void OnPresetButtonClicked(string baseName)
    {
        if (baseCharacter is not null || !baseMap.TryGetValue(baseName, out var its)) return;
        baseCharacter = its;
        Leave();
        StartRoutine(DressAndName(its));
    }

    /// <summary>Somebody comes into being in another way.</summary>
    [Operation]
    public void Leave()
    {
        OnPresetSelectedEvent.Raise();
        Get<Trellum.UI.Overlay>()?.Dismiss();
    }

    /// <summary>She is dressed: this is what she looks like.</summary>
    public void ApplyPresetCustomization(Picture picture) => displayImageTexture = picture;

    /// <summary>She has a name now, and lives from here on.</summary>
    public void ApplyNameAndCreateCharacter(string shownName)
    {
        if (baseCharacter is not { } its || displayImageTexture is not { } picture || customizationMenu is not { } room) return;
        var name = GivenNames.MakeForDressed(shownName);
        var file = "";
        DataFile.WriteTogether(() =>
        {
            file = Get<DIYSerializer>()!.SaveImage(picture, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}");
            if (room.Serializer.GetCustomizationData(its.GetName()) is { } clothes)
            {
                room.Serializer.RemoveCustomizationData(its.GetName());
                clothes.id = name;
                room.Serializer.UpdateCustomizationData(clothes);
            }
            presetCharacterDataList!.Update(new PresetCharacterSaveData { characterName = name, presetName = its.GetName() });
        });
        var sample = FindOrRegister(its, name, file);
        room.FinalizePresetCharacter(name);
        Introduce(sample);
        chosenName = name;
    }

    private IEnumerator<Wait> DressAndName(Character its)
    {
        if (customizationMenu is not { } room) yield break;
        foreach (var element in uiElementsToToggle) element.Active = false;
        // The game may have ended while somebody was being dressed.
        room.Serializer.RemoveCustomizationData(its.GetName());
        room.RegisterConfirmCallback(ApplyPresetCustomization);
        try
        {
            room.ShowPresetCharacter(its);
            yield return Wait.Frame;
            // Whoever closes the question for her name is back at the mirror, and she still wears all that was chosen.
            while (chosenName is null && room.Object.Active)
            {
                ForgetPortrait();
                yield return Wait.Until(() => displayImageTexture is not null || !room.Object.Active);
                if (displayImageTexture is null) break;
                AskName();
                yield return Wait.Until(() => chosenName is not null || !characterNamePanel.IsOverlayActive);
            }
        }
        finally { ResetBaseCustomizationData(room, its); }
        if (chosenName is not { } name)
        {
            Get<Trellum.UI.Overlay>()?.Show();
            yield break;
        }
        chosenName = null;
        yield return Wait.Seconds(TimeToClose);
        if (Spawner?.HasSpawnedCharacter(name) == false) Spawner.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: true);
    }

    /// <summary>Names of the game's own people are taken, too: their clothes are kept by name.</summary>
    private void AskName()
    {
        var made = DIYObjectLibrary.Instance?.GetTakenNamesFor(DiyObjectType.PresetCharacter) ?? takenCharacterNames;
        var others = charactersList?.Everybody.Select(static person => DIYObjectLibrary.GetNameWithoutDeviceId(person.GetName())) ?? [];
        characterNamePanel.Show(ApplyNameAndCreateCharacter, made.Concat(others).Concat(baseMap.Keys), diyDefaultNames?.GetDefaultNameFor(DiyObjectType.PresetCharacter, made));
    }

    private void ForgetPortrait()
    {
        displayImageTexture.Alive()?.Destroy();
        displayImageTexture = null;
    }

    /// <summary>The silhouette is nobody again, and wears nothing. Somebody new has taken her clothes along.</summary>
    private void ResetBaseCustomizationData(CharacterCustomizationMenu room, Character its)
    {
        baseCharacter = null;
        ForgetPortrait();
        if (room.IsGone) return;
        room.DeregisterConfirmCallback(ApplyPresetCustomization);
        room.Serializer.RemoveCustomizationData(its.GetName());
        if (room.Object.Active) room.Dismiss();
        foreach (var element in uiElementsToToggle) element.Show(true);
    }

    /// <summary>Everybody of that name is a copy of this one, who sleeps.</summary>
    private SceneObject FindOrRegister(Character its, string name, string? file = null)
    {
        var shownName = DIYObjectLibrary.GetNameWithoutDeviceId(name);
        takenCharacterNames.Add(shownName);
        PacksOfThings.Remember(name, PacksOfThings.Find(its.GetName()));
        var store = Get<DIYSerializer>()!;
        if (!store.GetObjectDisplayName(name, out _)) store.SetObjectDisplayName(name, shownName); // stays when she goes, so that nobody else is known by it
        var library = DIYObjectLibrary.Instance!;
        if (library.HasGameObject(DiyObjectType.PresetCharacter, name)) return library.GetPresetCharacter(name)!;
        var sample = CopyAsleep(its);
        sample.Name = name;
        sample.Get<Character>()!.SetName(name);
        var made = sample.Get<DIYObject>() ?? sample.Add<DIYObject>();
        made.Initialize(name, DiyObjectType.PresetCharacter, file is null ? store.GetFilesByID(name) : [file]);
        made.DisplayName = shownName;
        library.AddPresetCharacter(sample, name);
        return sample;
    }

    /// <summary>Somebody who came with a house may be made after one of the game's own people, or of a pack's, who may be known by another name there or here.</summary>
    private Character? FindBase(string name) => baseMap.GetValueOrDefault(name)
        ?? charactersList?.Everybody.FirstOrDefault(person => DIYObjectLibrary.GetNameWithoutDeviceId(person.GetName()) == DIYObjectLibrary.GetNameWithoutDeviceId(name));

    private static SceneObject CopyAsleep(Character its)
    {
        var bed = new SceneObject("Bed") { Active = false };
        var sample = its.Object.Copy(bed);
        sample.Active = false;
        sample.SetParent(null);
        bed.Destroy();
        return sample;
    }

    private void AddButton(BaseCharactersWithSprites entry)
    {
        if (presetButtonParent is null || presetButtonTemplate is null) return;
        var button = presetButtonTemplate.Object.Copy().Get<PresetCharacterPickerButton>()!;
        button.Object.SetParent(presetButtonParent, keepPlace: false);
        button.onButtonClickedEvent += OnPresetButtonClicked;
        button.Draw(entry.character);
        button.ApplySilhouetteEffect();
    }

    private void IntroduceEverybody()
    {
        presetCharacterDataList ??= PresetCharacterSaveDataList.Deserialize();
        foreach (var entry in presetCharacterDataList.saveDataList)
            if (FindBase(entry.presetName) is { } its) Introduce(FindOrRegister(its, entry.characterName));
    }

    /// <summary>She can be called from the page of people, and dressed again.</summary>
    private static void Introduce(SceneObject sample)
    {
        customizationMenu?.AddPresetCharacterName(sample.Name);
        Spawner?.AddPresetCharacter(sample.Get<Character>()!);
    }

    /// <summary>Whoever was dressed again is shown like that from now on, here and in the gallery.</summary>
    private static void RenewPortrait(bool isRoomOpen)
    {
        if (isRoomOpen || customizationMenu is not { } room || room.CustomizationDelegate.CurrentCharacter is not { } name || DIYObjectLibrary.Instance is not { } library) return;
        if (library.GetObjectFiles(DiyObjectType.PresetCharacter, name) is not [var file, ..] || library.GetPresetCharacter(name)?.Get<Character>() is not { } sample) return;
        if (CharacterCustomizationMenu.Photograph(sample, room.Serializer.GetCustomizationData(name)) is not { } portrait) return;
        SerDes.SerializeImage(file, portrait);
        if (ObjectPicker.CharacterInstance?.GetSilhouette(name) is { } cell) cell.UpdateDisplayImage(portrait);
        else portrait.Destroy();
    }

    /// <summary>Somebody has come from the gallery.</summary>
    private void AddDownloadedCharacter(string name)
    {
        presetCharacterDataList = null;
        IntroduceEverybody();
    }

    private void OnDIYObjectDeleted(DIYObject thing)
    {
        if (thing.Type != DiyObjectType.PresetCharacter) return;
        presetCharacterDataList?.Delete(thing.Name);
        takenCharacterNames.Remove(DIYObjectLibrary.GetNameWithoutDeviceId(thing.Name));
        customizationMenu?.Serializer.RemoveCustomizationData(thing.Name);
    }

    /// <summary>Somebody to begin with.</summary>
    public sealed class BaseCharactersWithSprites
    {
        [Setup] public Character character { get; private set; } = null!;
    }
}
