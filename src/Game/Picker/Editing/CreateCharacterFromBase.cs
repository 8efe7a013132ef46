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
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

/// <summary>
/// Makes characters that wear the game's clothes instead of being photographed: the player chooses a silhouette, dresses it and names it.
/// Existing ones are registered before a place is loaded, since they may be in it.
/// </summary>
public sealed partial class CreateCharacterFromBase : Component
{
    private const float CloseDelay = 0.3f;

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
    private Character? baseCharacter; // the silhouette that is being dressed
    private Picture? displayImageTexture;
    private string? chosenName;
    private string? dressedCharacter; // the one in the dressing room; null while that is closed

    /// <summary>Raised when the player has chosen a silhouette.</summary>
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

    protected override void OnEnabled() => RegisterAll();

    /// <summary>Subscribes to the customisation menu, which may not exist earlier.</summary>
    protected override void OnStarted()
    {
        customizationMenu?.OnCustomizationMenuToggledEvent += OnDressingRoomToggled;
        customizationMenu?.CustomizationDelegate.OnHairChangedEvent += UpdatePortrait;
        // Clothes are left over if the game has ended while a character was being dressed.
        foreach (var silhouette in baseMap.Keys) customizationMenu?.Serializer.RemoveCustomizationData(silhouette);
    }

    protected override void OnDestroyed()
    {
        customizationMenu?.OnCustomizationMenuToggledEvent -= OnDressingRoomToggled;
        customizationMenu?.CustomizationDelegate.OnHairChangedEvent -= UpdatePortrait;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDIYObjectDeleted;
        SaveDownloadedObjects.OnCustomCharactersSavedEvent -= AddDownloadedCharacter;
        customizationMenu?.DeregisterConfirmCallback(ApplyPresetCustomization);
    }

    /// <summary>Lets the player dress and name a silhouette, and spawns the character. If the player goes back, nothing is kept.</summary>
    public void OnPresetButtonClicked(string baseName)
    {
        if (baseCharacter is not null || !baseMap.TryGetValue(baseName, out var template)) return;
        baseCharacter = template;
        Leave();
        StartRoutine(DressAndName(template));
    }

    /// <summary>Closes the overlay, because the player makes a character in another way.</summary>
    [Operation]
    public void Leave()
    {
        OnPresetSelectedEvent.Raise();
        Get<Trellum.UI.Overlay>()?.Dismiss();
    }

    /// <summary>Called with the portrait when the player has finished dressing the character.</summary>
    public void ApplyPresetCustomization(Picture picture) => displayImageTexture = picture;

    /// <summary>Creates and saves the character after the player has named it.</summary>
    public void ApplyNameAndCreateCharacter(string displayName)
    {
        if (baseCharacter is not { } template || displayImageTexture is not { } picture || customizationMenu is not { } menu) return;
        var name = UniqueNames.MakeForDressed(displayName);
        var file = "";
        DataFile.WriteTogether(() =>
        {
            var serializer = Get<DIYSerializer>()!;
            file = serializer.SaveImage(picture, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}");
            serializer.SetObjectDisplayName(name, displayName);
            if (menu.Serializer.GetCustomizationData(template.GetName()) is { } clothes)
            {
                menu.Serializer.RemoveCustomizationData(template.GetName());
                clothes.id = name;
                menu.Serializer.UpdateCustomizationData(clothes);
            }
            presetCharacterDataList!.Update(new PresetCharacterSaveData { characterName = name, presetName = template.GetName() });
        });
        var sample = FindOrRegister(template, name, file);
        menu.FinalizePresetCharacter(name);
        AddToCatalogue(sample);
        ObjectPicker.CharacterInstance?.ResetFilterButtonsImage(); // otherwise, the chosen tab could hide the new character
        chosenName = name;
    }

    private IEnumerator<Wait> DressAndName(Character template)
    {
        if (customizationMenu is not { } menu) yield break;
        foreach (var element in uiElementsToToggle) element.Active = false;
        menu.RegisterConfirmCallback(ApplyPresetCustomization);
        try
        {
            menu.ShowPresetCharacter(template);
            yield return Wait.Frame;
            // If the player closes the question for the name, dressing goes on with the clothes chosen so far.
            while (chosenName is null && menu.Object.Active)
            {
                ReleasePortrait();
                yield return Wait.Until(() => displayImageTexture is not null || !menu.Object.Active);
                if (displayImageTexture is null) break;
                AskName();
                yield return Wait.Until(() => chosenName is not null || !characterNamePanel.IsOverlayActive);
            }
        }
        finally { ResetBaseCustomizationData(menu, template); }
        if (chosenName is not { } name)
        {
            ObjectPicker.CharacterInstance?.AddNewCharacter(); // offers the silhouettes again
            yield break;
        }
        chosenName = null;
        yield return Wait.Seconds(CloseDelay);
        if (Spawner?.HasSpawnedCharacter(name) == false)
            Spawner.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: true);
    }

    /// <summary>Asks for the name. Those of the game's own characters can't be used either, as clothes are saved by name.</summary>
    private void AskName()
    {
        var takenNames = DIYObjectLibrary.Instance?.GetTakenNamesFor(DiyObjectType.PresetCharacter) ?? takenCharacterNames;
        var gameNames =
            charactersList?.AllCharacters.Select(static character => DIYObjectLibrary.GetNameWithoutDeviceId(character.GetName())) ?? [];
        characterNamePanel.Show(
            ApplyNameAndCreateCharacter, takenNames.Concat(gameNames).Concat(baseMap.Keys),
            diyDefaultNames?.GetDefaultNameFor(DiyObjectType.PresetCharacter, takenNames));
    }

    private void ReleasePortrait()
    {
        displayImageTexture.Alive()?.Destroy();
        displayImageTexture = null;
    }

    /// <summary>Ends dressing and removes the silhouette's clothes. If there is a new character, it has taken them over.</summary>
    private void ResetBaseCustomizationData(CharacterCustomizationMenu menu, Character template)
    {
        baseCharacter = null;
        ReleasePortrait();
        if (menu.IsDestroyed) return;
        menu.DeregisterConfirmCallback(ApplyPresetCustomization);
        menu.Serializer.RemoveCustomizationData(template.GetName());
        if (menu.Object.Active) menu.Dismiss();
        foreach (var element in uiElementsToToggle) element.Show(true);
    }

    /// <summary>Returns the inactive instance from which all copies of a character are made, and registers new characters.</summary>
    private SceneObject FindOrRegister(Character template, string name, string? file = null)
    {
        PackRegistry.Register(name, PackRegistry.Find(template.GetName()));
        var serializer = Get<DIYSerializer>()!;
        // The display name stays after the character was deleted, so that its name isn't used for another one.
        if (!serializer.GetObjectDisplayName(name, out var displayName)) serializer.SetObjectDisplayName(name, displayName);
        takenCharacterNames.Add(displayName);
        var library = DIYObjectLibrary.Instance!;
        if (library.HasGameObject(DiyObjectType.PresetCharacter, name)) return library.GetPresetCharacter(name)!;
        var sample = CopyInactive(template);
        sample.Name = name;
        sample.Get<Character>()!.SetName(name);
        var diyObject = sample.Get<DIYObject>() ?? sample.Add<DIYObject>();
        diyObject.Initialize(name, DiyObjectType.PresetCharacter, file is null ? serializer.GetFilesByID(name) : [file]);
        diyObject.DisplayName = displayName;
        library.AddPresetCharacter(sample, name);
        return sample;
    }

    /// <summary>
    /// Returns the character from which another one was made. In a house from the gallery that may be one of the game's or of a pack's
    /// characters, which can have another name here.
    /// </summary>
    private Character? FindBase(string name) => baseMap.GetValueOrDefault(name)
        ?? charactersList?.AllCharacters.FirstOrDefault(
            character => DIYObjectLibrary.GetNameWithoutDeviceId(character.GetName()) == DIYObjectLibrary.GetNameWithoutDeviceId(name));

    private static SceneObject CopyInactive(Character template)
    {
        var inactiveParent = new SceneObject("InactiveParent") { Active = false };
        var sample = template.Object.Copy(inactiveParent);
        sample.Active = false;
        sample.SetParent(null);
        inactiveParent.Destroy();
        return sample;
    }

    private void AddButton(BaseCharactersWithSprites entry)
    {
        if (presetButtonParent is null || presetButtonTemplate is null) return;
        var button = presetButtonTemplate.Object.Copy().Get<PresetCharacterPickerButton>()!;
        button.Object.SetParent(presetButtonParent, keepWorldTransform: false);
        button.onButtonClickedEvent += OnPresetButtonClicked;
        button.Draw(entry.character);
        button.ApplySilhouetteEffect();
    }

    private void RegisterAll()
    {
        presetCharacterDataList ??= PresetCharacterSaveDataList.Deserialize();
        foreach (var entry in presetCharacterDataList.saveDataList)
            if (FindBase(entry.presetName) is { } template) AddToCatalogue(FindOrRegister(template, entry.characterName));
    }

    /// <summary>Adds a character to the catalogue and to the customisation menu.</summary>
    private static void AddToCatalogue(SceneObject sample)
    {
        customizationMenu?.AddPresetCharacterName(sample.Name);
        Spawner?.AddPresetCharacter(sample.Get<Character>()!);
    }

    /// <summary>Updates the picture of the character that was dressed until now. The player may have switched to another one.</summary>
    private void OnDressingRoomToggled(bool isOpen)
    {
        if (dressedCharacter is { } name) UpdatePortrait(name);
        dressedCharacter = isOpen ? customizationMenu?.CustomizationDelegate.CurrentCharacter : null;
    }

    /// <summary>Updates the picture of an own character for the catalogue and the gallery. Does nothing for other characters.</summary>
    private static void UpdatePortrait(string name)
    {
        if (customizationMenu is not { } menu || DIYObjectLibrary.Instance is not { } library
            || library.GetObjectFiles(DiyObjectType.PresetCharacter, name) is not [var file, ..]
            || library.GetPresetCharacter(name)?.Get<Character>() is not { } sample)
            return;
        if (CharacterPortrait.Take(sample, menu.Serializer.GetCustomizationData(name)) is not { } portrait) return;
        SerDes.SerializeImage(file, portrait);
        if (ObjectPicker.CharacterInstance?.GetSilhouette(name) is { } cell) cell.UpdateDisplayImage(portrait);
        else portrait.Destroy();
    }

    /// <summary>Adds a character that was downloaded from the gallery.</summary>
    private void AddDownloadedCharacter(string name)
    {
        presetCharacterDataList = null;
        RegisterAll();
    }

    private void OnDIYObjectDeleted(DIYObject deletedObject)
    {
        if (deletedObject.Type != DiyObjectType.PresetCharacter) return;
        presetCharacterDataList?.Delete(deletedObject.Name);
        takenCharacterNames.Remove(deletedObject.DisplayName);
        customizationMenu?.Serializer.RemoveCustomizationData(deletedObject.Name);
    }

    /// <summary>A silhouette from which characters can be made.</summary>
    public sealed class BaseCharactersWithSprites
    {
        [Setup] public Character character { get; private set; } = null!;
    }
}
