using Engine.Animation;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.Characters.Wardrobe;

/// <summary>A hidden token that unlocks a special outfit.</summary>
public sealed class SpecialOutfitUnlocker : Component
{
    private const string SPECIAL_OUTFIT_UNLOCKED_ANIM_TRIGGER = "OnSpecialOutfitUnlocked";

    [Setup] private Skin[] skinsToUnlock = [];
    [Setup] private bool playAnimationOnUnlock = true;
    [Setup] private InteractionList onOutfitUnlockedEvent = new();

    private Animator? animator;

    /// <summary>Raised when the player has found a token.</summary>
    public static event Action? OnUnlockedEvent;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        // In places that are saved, a token that was found doesn't reappear.
        if (!PlaceName.Current.IsSaved || skinsToUnlock is not [{ IsSpecialUnlock: true } first, ..]
            || CharacterCustomizationMenu.Instance?.IsSpecialOutfitUnlocked(first.SkinName) != true)
            return;
        onOutfitUnlockedEvent.InvokeAll();
        Object.Destroy();
    }

    [Operation]
    public void Unlock()
    {
        if (CharacterCustomizationMenu.Instance is not { } menu
            || skinsToUnlock.Count(skin => skin.IsSpecialUnlock && menu.UnlockSpecialOutfit(skin)) == 0)
            return;
        menu.UpdateOutfitUnlockStatus();
        OnUnlockedEvent.Raise();
        if (animator is not null && playAnimationOnUnlock) animator.SetTrigger(SPECIAL_OUTFIT_UNLOCKED_ANIM_TRIGGER);
        else OnSpecialOutfitUnlockedAnimEnd();
    }

    /// <summary>Called at the end of the animation of the found token.</summary>
    [Operation]
    public void OnSpecialOutfitUnlockedAnimEnd() => onOutfitUnlockedEvent.InvokeAll();
}
