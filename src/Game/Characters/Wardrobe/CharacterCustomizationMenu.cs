using Engine;
using Engine.Animation;
using Engine.Dolls;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.GalleryClient;
using Game.Kitchen.Collections;
using Game.WorldModel.DiyObjects;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>
/// The dressing room: a character in the mirror, and beside it everything that the character can wear.
/// It exists from the first place until the game ends, together with the components that save what all characters wear.
/// </summary>
public sealed partial class CharacterCustomizationMenu : Component, IDialog
{
    private const string NewClothesTrigger = "CheerFriend";
    private const float LoadingDisplayDelay = 0.5f; // seconds; usually everything is ready earlier, and the picture would only flash
    private static CharacterCustomizationMenu? instance;

    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private List<TabSectionData> sectionData = [];
    [Setup] private CharacterDataList charactersList = null!;
    [Setup] private SceneObject characterPlacement = null!; // the parent of the characters in the mirror
    [Setup] private Dictionary<CharacterCustomizer.CharacterType, float> sizes = []; // their scales, in interface units per world unit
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

    private readonly List<SceneObject> activeObjects = []; // visible only while the dressing room is open
    private DressableCharacters characters = null!;
    private MirrorPreviews previews = null!;
    private OutfitTabSection? outfitSection;
    private string? currentCharacter; // empty while the buttons are being created, null while the dressing room is closed

    /// <summary>Raised when the dressing room has been created.</summary>
    public static event Action? OnInitializedEvent;

    /// <summary>Raised when the player has chosen something to wear, with the character's name.</summary>
    public event Action<string, CustomizationType, Skin>? onOutfitSelectedEvent;

    /// <summary>Raised when the dressing room was opened (true) or closed (false).</summary>
    public event Action<bool>? OnCustomizationMenuToggledEvent;

    /// <summary>Raised when the player has finished dressing characters.</summary>
    public event Action? OnCharacterCustomizationMenuClosedEvent;

    public static CharacterCustomizationMenu? Instance => instance.Alive();

    public CharacterCustomizationDelegate CustomizationDelegate { get; private set; } = null!;

    public CustomizationSerializer Serializer { get; private set; } = null!;

    /// <summary>
    /// Whether selecting a button changes the character. While the dressing room opens, a selected button only shows what is worn already.
    /// </summary>
    public bool IsReady => !string.IsNullOrWhiteSpace(currentCharacter);

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    private CustomizationType TypeShown =>
        sectionData.Find(section => section.sectionName == tabOverlay.SectionName)?.type ?? CustomizationType.None;

    protected override void OnCreated()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        CustomizationDelegate = Object.FindBelow<CharacterCustomizationDelegate>()!;
        Serializer = Object.FindBelow<CustomizationSerializer>()!;
        characters = new DressableCharacters(charactersList);
        previews = new MirrorPreviews(characterPlacement, sizes);
        foreach (var section in sectionData) CreateSection(section);
        unlockedCollectionsItemList.onItemUnlockedEvent += UpdateOutfitUnlockStatus;
        unlockedCollectionsItemList.onInitializedEvent += MarkStarsAsChecked;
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
        unlockedCollectionsItemList.onInitializedEvent -= MarkStarsAsChecked;
        tabOverlay.OnDismissedEvent -= OnOverlayDismissed;
        tabOverlay.OnSectionChangedEvent -= OnCustomizationSectionSwitched;
        DIYObject.onDiyObjectDeletedStaticEvent -= OnPresetCharacterDeleted;
        Scenes.Loaded -= OnSceneChange;
        SceneNavigator.OnDepartureEvent -= CloseBeforeDeparture;
    }

    /// <summary>Opens the dressing room for a character.</summary>
    public void Show(string characterName)
    {
        Object.Active = true;
        StopAllRoutines();
        HideCharacterAndButtons();
        if (tempPresetCharacter?.GetName() != characterName) DiscardNewCharacter();
        StartRoutine(ActuallyShow(characterName));
    }

    [Operation]
    public void Dismiss()
    {
        tabOverlay.Dismiss();
        OnNewItemsUpdatedEvent.Raise();
    }

    /// <summary>Closes the topmost dialog, as the back key does: the choice of another character, or the whole dressing room.</summary>
    [Operation]
    public void CloseTopmostDialog() => IDialog.FindTopmost()?.Close();

    [Operation]
    public void ExitCustomizationMenu() => OnCharacterCustomizationMenuClosedEvent.Raise();

    /// <param name="stars">The number of stars that unlock the outfit, for children who can't read the message; 0 for a token.</param>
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
        currentCharacter = "";
        tabOverlay.ShowSection(defaultSectionToShow);
        OnCustomizationMenuToggledEvent.Raise(true);
        StartRoutine(ShowLoading());
        if (FindTemplate(characterName) is not { } template)
        {
            Log.Error($"{Name}: character '{characterName}' doesn't exist or has no CharacterCustomizer");
            tabOverlay.Dismiss();
            yield break;
        }
        var preview = previews.GetOrCreate(template);
        Reveal(preview.Object);
        yield return StartRoutine(InitializeSectionForCharacter(preview, characterName));
        outfitSection?.ResetScrollPosition();
        foreach (var palette in tabOverlay.Sections.OfType<ColorSelect>())
            palette.Restore(preview, Serializer.GetCustomizationData(preview.CharacterName));
        currentCharacter = characterName;
        StartRoutine(RevealOutfits(preview));
    }

    /// <summary>Shows the buttons, a few per frame. The rows at the top come first.</summary>
    private IEnumerator<Wait> RevealOutfits(CharacterCustomizer preview)
    {
        var tops = GetButtons(preview, CustomizationType.Top);
        var hair = GetButtons(preview, CustomizationType.Hair);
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
        yield return Wait.RealSeconds(LoadingDisplayDelay);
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

    private void Reveal(SceneObject sceneObject)
    {
        sceneObject.Active = true;
        activeObjects.Add(sceneObject);
    }

    private void OnOverlayDismissed()
    {
        CloseLockedMessage();
        HideCharacterAndButtons();
        DiscardNewCharacter();
        OnCustomizationMenuToggledEvent.Raise(false);
        Object.Active = false;
    }

    /// <summary>Hides the character in the mirror and its buttons.</summary>
    private void HideCharacterAndButtons()
    {
        currentCharacter = null; // otherwise, the buttons would change the character's clothes
        foreach (var activeObject in activeObjects)
        {
            activeObject.Get<OutfitSelectButton>()?.Toggle.IsOn = false;
            activeObject.Active = false;
        }
        activeObjects.Clear();
        foreach (var button in ownOutfits)
            if (!button.UpdateUnlockStatus(TotalStars)) button.Lock();
        ownOutfits.Clear();
    }

    private void OnCustomizationSectionSwitched(string sectionName)
    {
        CloseLockedMessage();
        if (TypeShown != CustomizationType.Hair
            || previews.Find(currentCharacter ?? "")?.Get<Doll>() is not { } doll)
            return;
        foreach (var activeObject in activeObjects) activeObject.Get<OutfitSelectButton>()?.DrawOn(doll);
    }

    private void CloseLockedMessage()
    {
        if (lockedMessageConfirmOverlay is { Overlay.IsOverlayActive: true }) lockedMessageConfirmOverlay.DismissOverlay();
    }

    private void OnOutfitSelected(CustomizationType type, Skin skin)
    {
        if (!IsReady) return;
        var preview = previews.Find(currentCharacter!)!;
        if (type == CustomizationType.Top && preview.GetSkin(type) != skin) preview.Get<Animator>()?.SetTrigger(NewClothesTrigger);
        onOutfitSelectedEvent.Raise(currentCharacter!, type, skin);
    }

    private void OnSceneChange(Scene scene) => MarkStarsAsChecked();

    /// <summary>Closes the dressing room before another place is opened, which would otherwise appear behind it.</summary>
    private void CloseBeforeDeparture(SceneLoad load)
    {
        if (!load.IsAdded && tabOverlay.IsOverlayActive) Dismiss();
    }

    /// <summary>A section of the dressing room, and what can be chosen there.</summary>
    public sealed class TabSectionData : TabOverlay.TabSectionData
    {
        [Setup] public CustomizationType type { get; set; }
    }
}
