using Engine.Animation;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.Characters.Wardrobe;

/// <summary>A token that lies in some corner. Whoever finds it has a special outfit to wear.</summary>
public sealed class SpecialOutfitUnlocker : Component
{
    private const string SPECIAL_OUTFIT_UNLOCKED_ANIM_TRIGGER = "OnSpecialOutfitUnlocked";

    [Setup] private Skin[] skinsToUnlock = [];
    [Setup] private bool playAnimationOnUnlock = true;
    [Setup] private InteractionList onOutfitUnlockedEvent = new();

    private Animator? animator;

    /// <summary>The player has found one.</summary>
    public static event Action? OnUnlockedEvent;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        // Where everything stays as it was left, what was found is gone for good.
        if (!PlaceName.Here.IsSaved || skinsToUnlock is not [{ IsSpecialUnlock: true } first, ..] || CharacterCustomizationMenu.Instance?.IsSpecialOutfitUnlocked(first.SkinName) != true) return;
        onOutfitUnlockedEvent.InvokeAll();
        Object.Destroy();
    }

    [Operation]
    public void Unlock()
    {
        if (CharacterCustomizationMenu.Instance is not { } wardrobe || skinsToUnlock.Count(skin => skin.IsSpecialUnlock && wardrobe.UnlockSpecialOutfit(skin)) == 0) return;
        wardrobe.UpdateOutfitUnlockStatus();
        OnUnlockedEvent.Raise();
        if (animator is not null && playAnimationOnUnlock) animator.SetTrigger(SPECIAL_OUTFIT_UNLOCKED_ANIM_TRIGGER);
        else OnSpecialOutfitUnlockedAnimEnd();
    }

    /// <summary>The end of the clip in which it is found.</summary>
    [Operation]
    public void OnSpecialOutfitUnlockedAnimEnd() => onOutfitUnlockedEvent.InvokeAll();
}
