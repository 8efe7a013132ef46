using Engine.Animation;
using Engine.Dolls;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;
using Toggle = Engine.Interface.Toggle;

namespace Game.Characters.Wardrobe;

/// <summary>A button for one outfit or haircut. If it is locked, a tap unlocks it as soon as there are enough stars or a token.</summary>
public sealed class OutfitSelectButton : Component
{
    private const string OUTFIT_ANIM_CAN_UNLOCK_TRIGGER = "CanBeUnlocked";
    private const string OUTFIT_ANIM_UNLOCKED_TRIGGER = "Unlocked";
    private const float LockedAlpha = 0.4f;

    [Setup] private Toggle toggle = null!;
    [Setup] private CustomizationView? customizationView;
    [Setup] private Image lockedOverlay = null!;
    [Setup] private Image? lockedIcon;
    [Setup] private SceneObject getItemTextObject = null!;
    [Setup] private SceneObject newItemDotImage = null!;
    [Setup] private TextTemplate? unlockedAtText;
    [Setup] private InteractionList onUnlockedEvent = new();
    [Setup] private Group? canvasGroup;

    private CharacterCustomizationMenu? customizationMenu;
    private Animator? animator;
    private bool canBeUnlocked = true; // whether the next tap unlocks the outfit; a button that is still locked can't be tapped
    private Action<CustomizationType, Skin>? onSelectCallback;

    /// <summary>Raised when the outfit was unlocked, and the player has seen it.</summary>
    public event Action<OutfitSelectButton>? OnSeenEvent;

    public CustomizationType CustomizationType { get; private set; }

    public Skin OutfitSkin { get; private set; } = null!;

    public Toggle Toggle => toggle;

    /// <summary>Names of the characters that can wear the outfit.</summary>
    public HashSet<string>? CharacterNames { get; private set; }

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        customizationMenu = CharacterCustomizationMenu.Instance;
        toggle.Changed += OnCustomizationToggled;
    }

    protected override void OnDestroyed() => toggle.Changed -= OnCustomizationToggled;

    protected override void OnEnabled()
    {
        if (!canBeUnlocked) return;
        animator?.SetTrigger(OUTFIT_ANIM_CAN_UNLOCK_TRIGGER);
        if (CharacterNames is not null) customizationMenu?.MarkSkinAsSeen(OutfitSkin);
    }

    /// <param name="onSelectCallback">Called when the outfit is selected.</param>
    public void Initialize(
        CustomizationType customizationType, Skin skin, bool isUnlocked, Action<CustomizationType, Skin>? onSelectCallback)
    {
        CustomizationType = customizationType;
        OutfitSkin = skin;
        this.onSelectCallback = onSelectCallback;
        Reinitialize();
        if (isUnlocked) Unlock();
        else Lock();
        CharacterNames = [];
    }

    /// <summary>Draws the outfit again.</summary>
    public void Reinitialize() => customizationView?.Draw(OutfitSkin);

    /// <summary>Shows a haircut on a character's head.</summary>
    public void DrawOn(Doll wearer) => customizationView?.DrawOn(wearer, OutfitSkin);

    public void RegisterCharacter(string character) => CharacterNames?.Add(character);

    public void Select() => toggle.IsOn = true;

    /// <summary>Turns the button into a picture that can't be pressed.</summary>
    public void SetPreview()
    {
        toggle.Enabled = false;
        ShowLock(false);
        getItemTextObject.Active = false;
        newItemDotImage.Active = false;
    }

    /// <summary>Lets the next tap unlock the outfit if there are enough stars or a token for it. Returns whether there are.</summary>
    public bool UpdateUnlockStatus(int starsCount)
    {
        var isReached = OutfitSkin.IsSpecialUnlock
            ? customizationMenu?.IsSpecialOutfitUnlocked(OutfitSkin.SkinName) == true
            : starsCount >= OutfitSkin.StarsNeededToUnlock;
        if (!isReached) return false;
        canBeUnlocked = true;
        MakeUsable(true);
        ShowLock(false);
        getItemTextObject.Active = newItemDotImage.Active = customizationMenu?.IsNewOutfitUnlocked(OutfitSkin) == true;
        return true;
    }

    /// <summary>Lets the player choose the outfit.</summary>
    public void Unlock()
    {
        canBeUnlocked = false;
        MakeUsable(true);
        ShowLock(false);
        getItemTextObject.Active = false;
        animator?.SetTrigger(OUTFIT_ANIM_UNLOCKED_TRIGGER);
        onUnlockedEvent.InvokeAll();
        OnSeenEvent.Raise(this);
    }

    /// <summary>Prevents the player from choosing the outfit, and shows what it needs.</summary>
    public void Lock()
    {
        canBeUnlocked = true;
        MakeUsable(false);
        ShowLock(true);
        if (!OutfitSkin.IsSpecialUnlock) unlockedAtText?.Reset().Replace("{x}", OutfitSkin.StarsNeededToUnlock);
    }

    /// <summary>Tells the player how to unlock the outfit.</summary>
    [Operation]
    public void ShowLockedMessage()
    {
        if (OutfitSkin.IsSpecialUnlock) customizationMenu?.ShowLockedOutfitMessage("Find a Special Token to unlock this Outfit");
        else
        {
            customizationMenu?.ShowLockedOutfitMessage(
                $"Get {OutfitSkin.StarsNeededToUnlock} Stars to unlock this Outfit", OutfitSkin.StarsNeededToUnlock);
        }
    }

    private void OnCustomizationToggled(bool isOn)
    {
        if (canBeUnlocked) Unlock();
        if (isOn) onSelectCallback?.Invoke(CustomizationType, OutfitSkin);
        if (!newItemDotImage.Active) return;
        newItemDotImage.Active = false;
        customizationMenu?.OnNewUnlockedOutfitSeen(OutfitSkin);
    }

    private void MakeUsable(bool isUsable)
    {
        toggle.Interactable = isUsable;
        canvasGroup?.Alpha = isUsable ? 1 : LockedAlpha;
    }

    private void ShowLock(bool isLocked)
    {
        lockedOverlay.Object.Active = isLocked;
        lockedIcon?.Enabled = isLocked;
    }
}
