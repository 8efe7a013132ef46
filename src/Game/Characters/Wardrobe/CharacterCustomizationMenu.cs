using Engine;
using Engine.Animation;
using Engine.Dolls;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Kitchen.Collections;
using Game.Post;
using Game.WorldModel.Made;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>
/// The dressing room: somebody stands in the mirror, and beside her is all that she could wear. It comes with the first place and stays for the whole run,
/// together with those who keep what everybody wears.
/// </summary>
public sealed partial class CharacterCustomizationMenu : Component, IDialog
{
    private const string NewClothesTrigger = "CheerFriend";
    private const float LoadingIsShownAfter = 0.5f; // mostly all is there before, and the picture would only flash
    private static CharacterCustomizationMenu? instance;

    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private List<TabSectionData> sectionData = [];
    [Setup] private CharacterDataList charactersList = null!;
    [Setup] private UnlockedCollectionsItemList unlockedCollectionsItemList = null!;
    [Setup] private InteractionList onNewItemsUnlockedEvent = new();
    [Setup] private ColorSelectButton colorSelectButtonTemplate = null!;
    [Setup] private ColorData skinColorData = null!;
    [Setup] private ColorData hairColorData = null!;
    [Setup] private string defaultSectionToShow = "";
    [Setup] private ConfirmOverlay? lockedMessageConfirmOverlay;
    [Setup] private Label? neededStars;
    [Setup] private SceneObject? neededToken;
    [Setup] private GalleryLoaderUI? loadingUi;
    [Setup] private int initialRateOfDisplay = 12;
    [Setup] private int rateOfDisplay = 3;

    private readonly Dictionary<string, List<SkinsDB>> characterNameToSkinsDBMap = [];
    private readonly List<SceneObject> activeObjects = []; // what is seen only while the room is open
    private OutfitTabSection? outfitSection;
    private string? currentCharacter; // empty while her things are being brought

    /// <summary>The dressing room has come into being.</summary>
    public static event Action? OnInitializedEvent;

    /// <summary>Something to wear was chosen, and for whom.</summary>
    public event Action<string, CustomizationType, Skin>? onOutfitSelectedEvent;

    /// <summary>It opened (true) or closed.</summary>
    public event Action<bool>? OnCustomizationMenuToggledEvent;

    /// <summary>The player is done with dressing people.</summary>
    public event Action? OnCharacterCustomizationMenuClosedEvent;

    public static CharacterCustomizationMenu? Instance => instance.Alive();

    public CharacterCustomizationDelegate CustomizationDelegate { get; private set; } = null!;

    public CustomizationSerializer Serializer { get; private set; } = null!;

    /// <summary>Whether what is chosen now counts. Before that, the room marks what she wears already.</summary>
    public bool IsReady => !string.IsNullOrWhiteSpace(currentCharacter);

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    private CustomizationType TypeShown => sectionData.Find(section => section.sectionName == tabOverlay.SectionName)?.type ?? CustomizationType.None;

    protected override void OnCreated()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        CustomizationDelegate = Object.FindBelow<CharacterCustomizationDelegate>()!;
        Serializer = Object.FindBelow<CustomizationSerializer>()!;
        foreach (var character in charactersList.Characters)
            if (character.Get<CharacterCustomizer>()?.CharacterCustomizationData is { } clothes)
                characterNameToSkinsDBMap[character.GetName()] = DataBasesOf(clothes);
        foreach (var section in sectionData) CreateSection(section);
        unlockedCollectionsItemList.onItemUnlockedEvent += UpdateOutfitUnlockStatus;
        unlockedCollectionsItemList.onInitializedEvent += ForgetOldStars;
        tabOverlay.OnDismissedEvent += OnOverlayDismissed;
        tabOverlay.OnSectionChangedEvent += OnCustomizationSectionSwitched;
        DIYObject.onDiyObjectDeletedStaticEvent += OnPresetCharacterDeleted;
        Scenes.Loaded += OnSceneChange;
        SceneNavigator.OnDepartureEvent += CloseBeforeDeparture;
        OnInitializedEvent.Raise();
    }

    protected override void OnDestroyed()
    {
        unlockedCollectionsItemList.onItemUnlockedEvent -= UpdateOutfitUnlockStatus;
        unlockedCollectionsItemList.onInitializedEvent -= ForgetOldStars;
        tabOverlay.OnDismissedEvent -= OnOverlayDismissed;
        tabOverlay.OnSectionChangedEvent -= OnCustomizationSectionSwitched;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnPresetCharacterDeleted;
        Scenes.Loaded -= OnSceneChange;
        SceneNavigator.OnDepartureEvent -= CloseBeforeDeparture;
    }

    /// <summary>Opens the room for somebody.</summary>
    public void Show(string characterName)
    {
        Object.Active = true;
        StopAllRoutines();
        PutAway();
        if (tempPresetCharacter?.GetName() != characterName) ForgetPreset();
        StartRoutine(ActuallyShow(characterName));
    }

    [Operation]
    public void Dismiss()
    {
        tabOverlay.Dismiss();
        OnNewItemsUpdatedEvent.Raise();
    }

    /// <summary>As the back key does: whoever was looking for somebody else to dress sees the clothes again.</summary>
    [Operation]
    public void StepBack() => IDialog.FindTopmost()?.Close();

    [Operation]
    public void ExitCustomizationMenu() => OnCharacterCustomizationMenuClosedEvent.Raise();

    /// <param name="stars">How many open it, shown for those who can't read; 0 where it takes a token.</param>
    public void ShowLockedOutfitMessage(string message, int stars = 0)
    {
        neededStars?.Text = $"{stars}";
        neededStars?.Object.Parent?.Active = stars > 0;
        neededToken?.Active = stars == 0;
        lockedMessageConfirmOverlay?.Show(message: message);
    }

    void IDialog.Close() => Dismiss();

    private IEnumerator<Wait> ActuallyShow(string characterName)
    {
        Foreground.Take(this, coversWorld: true);
        // Once she is dressed anew, she can be given again.
        if (presetCharacterNameList.Contains(characterName)) UploadedObjectLibrary.DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(characterName), isScene: false);
        currentCharacter = "";
        tabOverlay.ShowSection(defaultSectionToShow);
        OnCustomizationMenuToggledEvent.Raise(true);
        StartRoutine(ShowLoading());
        if (FindTemplate(characterName) is not { } template)
        {
            Log.Error($"{Name}: there is nobody called {characterName} to be dressed");
            tabOverlay.Dismiss();
            yield break;
        }
        yield return StartRoutine(InitializeSectionForCharacter(template));
        var preview = characterCustomizerMap[characterName];
        outfitSection?.ResetScrollPosition();
        foreach (var section in sectionData) MarkColor(section, preview);
        currentCharacter = characterName;
        StartRoutine(RevealOutfits(preview));
    }

    /// <summary>A few a frame: first the rows that are seen at once.</summary>
    private IEnumerator<Wait> RevealOutfits(CharacterCustomizer preview)
    {
        var (tops, hair) = (ButtonsFor(preview, CustomizationType.Top), ButtonsFor(preview, CustomizationType.Hair));
        if (tempPresetCharacter is not null)
        {
            StartRoutine(EnableButtons(new Queue<OutfitSelectButton>(tops.Concat(hair)), preview));
            yield break;
        }
        Reveal(tops, initialRateOfDisplay, preview);
        yield return Wait.Frame;
        Reveal(hair, initialRateOfDisplay, preview);
        while (tops.Count + hair.Count > 0)
        {
            if (TypeShown is CustomizationType.Top or CustomizationType.Hair)
            {
                Reveal(tops, rateOfDisplay, preview);
                Reveal(hair, rateOfDisplay, preview);
            }
            yield return Wait.Frame;
        }
    }

    private IEnumerator<Wait> ShowLoading()
    {
        yield return Wait.RealSeconds(LoadingIsShownAfter);
        if (IsReady) yield break;
        loadingUi?.StartLoadingUI();
        try { yield return Wait.Until(() => IsReady); }
        finally { loadingUi?.StopLoadingUI(); }
    }

    private void Reveal(Queue<OutfitSelectButton> buttons, int count, CharacterCustomizer preview)
    {
        for (; count > 0 && buttons.TryDequeue(out var button); count--)
        {
            Reveal(button.Object);
            if (IsNewOutfitUnlocked(button.OutfitSkin)) outfitSection?.AddNewUnlockedButton(button);
            if (button.OutfitSkin == preview.GetSkin(button.CustomizationType)) button.Select();
        }
    }

    private void Reveal(SceneObject thing)
    {
        thing.Active = true;
        activeObjects.Add(thing);
    }

    /// <summary>Lights the colour that was chosen, and puts the slider where it was. What she shows may be in no palette, since it became darker or brighter.</summary>
    private void MarkColor(TabSectionData section, CharacterCustomizer preview)
    {
        if (tabOverlay.GetSection(section.sectionName) is not ColorSelect palette) return;
        var chosen = Serializer.GetCustomizationData(preview.CharacterName);
        var (hexColor, brightness) = section.type == CustomizationType.SkinColor ? (chosen?.SkinColor, chosen?.SkinColorValue) : (chosen?.HairColor, chosen?.HairColorValue);
        if (string.IsNullOrWhiteSpace(hexColor)) (hexColor, brightness) = ($"#{preview.GetColorAsHex(section.type).TrimStart('#')}", null);
        palette.Restore(hexColor, brightness ?? 0);
    }

    private void OnOverlayDismissed()
    {
        CloseLockedMessage();
        PutAway();
        ForgetPreset();
        OnCustomizationMenuToggledEvent.Raise(false);
        Object.Active = false;
    }

    /// <summary>Hides whoever was in the mirror, and her things.</summary>
    private void PutAway()
    {
        currentCharacter = null; // or this would choose something for her
        foreach (var thing in activeObjects)
        {
            thing.Get<OutfitSelectButton>()?.Toggle.IsOn = false;
            thing.Active = false;
        }
        activeObjects.Clear();
    }

    private void OnCustomizationSectionSwitched(string sectionName)
    {
        CloseLockedMessage();
        if (TypeShown != CustomizationType.Hair || characterCustomizerMap.GetValueOrDefault(currentCharacter ?? "")?.Get<Doll>() is not { } doll) return;
        foreach (var thing in activeObjects) thing.Get<OutfitSelectButton>()?.DrawOn(doll);
    }

    private void CloseLockedMessage()
    {
        if (lockedMessageConfirmOverlay is { Overlay.IsOverlayActive: true }) lockedMessageConfirmOverlay.DismissOverlay();
    }

    private void OnOutfitSelected(CustomizationType type, Skin skin)
    {
        if (!IsReady) return;
        var preview = characterCustomizerMap[currentCharacter!];
        if (type == CustomizationType.Top && preview.GetSkin(type) != skin) preview.Get<Animator>()?.SetTrigger(NewClothesTrigger);
        onOutfitSelectedEvent.Raise(currentCharacter!, type, skin);
    }

    private void OnSceneChange(Scene scene) => ForgetOldStars();

    /// <summary>A link may lead away at any time, and the next place would open behind the room.</summary>
    private void CloseBeforeDeparture(SceneLoad load)
    {
        if (!load.IsAdded && tabOverlay.IsOverlayActive) Dismiss();
    }

    /// <summary>A page, and what can be chosen there.</summary>
    public sealed class TabSectionData : TabOverlay.TabSectionData
    {
        [Setup] public CustomizationType type { get; set; }
    }
}
