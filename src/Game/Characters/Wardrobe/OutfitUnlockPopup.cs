/*
 * Fills a popup with one picture button per newly unlocked outfit and decides when it may appear.
 * A token's outfit, or one that arrives while the popup is open, is shown at once. Outfits for
 * stars pass through a chain of waits: a banner, the collection reward, then a turn in the
 * attention queue. Each new announcement cancels the pending wait, and dismissal gives back the
 * foreground and the turn.
 */
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.Kitchen.Collections;
using Game.Kitchen.Rewards;
using Game.WorldModel;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;
using Overlay = Trellum.UI.Overlay;

namespace Game.Characters.Wardrobe;

/// <summary>Announces new outfits. Outfits for stars are announced after everything else that these stars have unlocked.</summary>
public sealed class OutfitUnlockPopup : Component
{
    private const float BannerTimeout = 1; // seconds; if no banner has appeared by then, none will

    [Setup] private SceneObject previewButtonParent = null!;
    [Setup] private TextTemplate headingText = null!;
    [Setup] private OutfitSelectButton babyPreviewButtonPrefab = null!;
    [Setup] private OutfitSelectButton childPreviewButtonPrefab = null!;
    [Setup] private OutfitSelectButton adultPreviewButtonPrefab = null!;

    private readonly List<OutfitSelectButton> previewButtonsList = [];
    private CharacterCustomizationMenu? customizationMenu;
    private Overlay popupOverlay = null!;
    private CollectionItemNameDisplay? nameDisplayToWaitOn;
    private Routine? waitRoutine;

    public static event Action? OnPopupDismissedEvent;

    protected override void OnCreated()
    {
        customizationMenu = CharacterCustomizationMenu.Instance;
        customizationMenu?.OnOutfitUnlockPopUpShownEvent += OnOutfitUnlockPopupShown;
        popupOverlay = this.GetRequired<Overlay>();
        popupOverlay.OnDismissedEvent += OnOverlayDismissed;
        headingText.Reset();
    }

    protected override void OnDestroyed()
    {
        customizationMenu?.OnOutfitUnlockPopUpShownEvent -= OnOutfitUnlockPopupShown;
        popupOverlay.OnDismissedEvent -= OnOverlayDismissed;
        // The reward popup's event is static and outlives this component, so a subscription left
        // on it would still call Enqueue.
        StopWaiting();
    }

    private void OnOutfitUnlockPopupShown(IReadOnlyList<Skin> unlockedSkins, int starCount)
    {
        // The first skin decides the heading and the timing for the whole list, which must
        // therefore not be empty.
        var isToken = unlockedSkins[0].IsSpecialUnlock;
        // Has no effect while the text of an earlier announcement is still shown.
        headingText.Replace("{x}", isToken ? "Outfit Token Found" : $"{starCount} Stars Found");
        foreach (var button in previewButtonsList) button.Object.Destroy();
        previewButtonsList.Clear();
        foreach (var skin in unlockedSkins.DistinctBy(static skin => skin.SkinName)) AddPreviewButton(skin);
        // A wait left from an earlier announcement would show the popup a second time. Its buttons
        // have already been replaced by the new ones.
        StopWaiting();
        if (isToken || popupOverlay.IsOverlayActive) Show();
        else waitRoutine = StartRoutine(WaitAndEnqueue());
    }

    /// <summary>Waits for the banner with the name of the item that brought the stars, which appears a little later.</summary>
    private IEnumerator<Wait> WaitAndEnqueue()
    {
        var deadline = Time.Now + BannerTimeout;
        // Ends on whichever comes first. If the wait starts at 10 s and no banner has appeared, it
        // goes on at 11 s.
        yield return Wait.Until(() => CollectionItemNameDisplay.lastEnqueuedNameDisplay is not null || Time.Now >= deadline);
        Enqueue();
    }

    /// <summary>Waits for all banners, then for the reward for a completed page, then for tutorials and other screens.</summary>
    private void Enqueue()
    {
        // Enqueue is also the handler of the events it subscribes to. Each pass first drops the
        // old subscription, then looks at the state afresh, so a banner that was added meanwhile
        // is waited for too.
        StopWaiting();
        nameDisplayToWaitOn = CollectionItemNameDisplay.lastEnqueuedNameDisplay;
        if (nameDisplayToWaitOn is { HasTriggeredPopup: false }) nameDisplayToWaitOn.OnShowOutfitUnlockEvent += Enqueue;
        else if (CollectionRewardPopup.IsWaitingToDisplay) CollectionRewardPopup.OnCollectionRewardPopupDismissedEvent += Enqueue;
        else waitRoutine = StartRoutine(ShowWhenItsTurnComes());
    }

    private IEnumerator<Wait> ShowWhenItsTurnComes()
    {
        yield return AttentionQueue.WaitForTurn(this, static () => !Foreground.IsTaken);
        Show();
    }

    private void StopWaiting()
    {
        // Only an unfinished routine gives up its place here. Once it has finished, the popup is
        // showing and keeps its turn until it is dismissed.
        if (waitRoutine is { IsDone: false }) AttentionQueue.Release(this);
        StopRoutine(waitRoutine);
        nameDisplayToWaitOn?.OnShowOutfitUnlockEvent -= Enqueue;
        nameDisplayToWaitOn = null;
        CollectionRewardPopup.OnCollectionRewardPopupDismissedEvent -= Enqueue;
    }

    private void Show()
    {
        Foreground.Take(this);
        popupOverlay.Show();
    }

    private void AddPreviewButton(Skin skin)
    {
        var template = skin.CharacterType switch
        {
            CharacterCustomizer.CharacterType.Baby => babyPreviewButtonPrefab,
            CharacterCustomizer.CharacterType.Child => childPreviewButtonPrefab,
            CharacterCustomizer.CharacterType.Adult => adultPreviewButtonPrefab,
            _ => null,
        };
        // Skins for other character types get no button, though they still count for the heading
        // if they come first.
        if (template is null) return;
        var button = template.Object.Copy(previewButtonParent).Get<OutfitSelectButton>()!;
        button.Initialize(CustomizationType.None, skin, isUnlocked: true, onSelectCallback: null);
        // Has to follow Initialize, which makes the toggle interactable while unlocking the
        // button.
        button.SetPreview();
        previewButtonsList.Add(button);
        // The count already includes this button, so the names run from 1, and they restart there
        // because the list is cleared for each announcement.
        button.Object.Name = $"{previewButtonsList.Count}"; // the animation finds the buttons by these names
    }

    private void OnOverlayDismissed()
    {
        Foreground.Leave(this);
        AttentionQueue.Release(this);
        OnPopupDismissedEvent.Raise();
        Scenes.First<DragCoordinator>()?.DropObject();
        // Makes the heading replaceable again; otherwise the next announcement would keep this
        // one's text.
        headingText.Reset();
    }
}
