/*
 * Lets a character at a snap point try haircuts. When something snaps in, the haircuts its
 * character can wear are loaded, and the display starts at the one it has on. The two arrow
 * operations step through that list, and Draw shows the current haircut on one of three buttons,
 * picked by the character's type. Choosing hands the shown haircut to the customization menu's
 * delegate; leaving saves the worn hair through the menu's serializer and empties the machine. The
 * customizer, the list and the counter describe one visit, so they are set together before Draw
 * reads them.
 */
using Engine.Animation;
using Engine.Dolls;
using Engine.Objects;
using Game.WorldModel.Snapping;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>Shows the haircuts that fit the character standing in the machine, one at a time, and gives it the chosen one.</summary>
public sealed class HairStyleMachine : Component
{
    private const string DROP_TRIGGER_NORMAL = "drop";
    private const string DROP_TRIGGER_BABY = "dropbaby";

    [Setup] private OutfitSelectButton hairStyleButton = null!;
    [Setup] private OutfitSelectButton babyhairStyleButton = null!;
    [Setup] private OutfitSelectButton childHairStyleButton = null!;
    [Setup] private SceneObject smokeGameObject = null!;
    [Setup] private Animator hairStyleMachineAnimator = null!;

    private SnapEventDispatcher? snapEventDispatcher;
    private CharacterCustomizer? currentCharacterCustomizer;
    private IReadOnlyList<Skin> currentHairStyles = [];
    private int counter;

    /// <summary>
    /// Null while the list is empty, whatever the counter still holds, so ResetMachine needn't set
    /// the counter back.
    /// </summary>
    private Skin? currentSkinOnDisplay => currentHairStyles.ElementAtOrDefault(counter);

    protected override void OnCreated()
    {
        // Inactive children are searched too, so a dispatcher that is switched off at this moment
        // still gets its handlers.
        snapEventDispatcher = Object.FindBelow<SnapEventDispatcher>(inactiveToo: true);
        if (snapEventDispatcher is null) return;
        snapEventDispatcher.OnTargetReachedEvent += InitialiseMachine;
        snapEventDispatcher.OnTargetUnsnappedEvent += ResetMachine;
    }

    protected override void OnDestroyed()
    {
        if (snapEventDispatcher is null) return;
        snapEventDispatcher.OnTargetReachedEvent -= InitialiseMachine;
        snapEventDispatcher.OnTargetUnsnappedEvent -= ResetMachine;
    }

    [Operation]
    public void OnLeftButtonPressed() => ShowOther(-1);

    [Operation]
    public void OnRightButtonPressed() => ShowOther(1);

    /// <summary>Lowers the hood, further for a baby.</summary>
    [Operation]
    public void PlayDropAnimation() =>
        hairStyleMachineAnimator.SetTrigger(
            currentCharacterCustomizer.Alive() is { characterType: CharacterCustomizer.CharacterType.Baby }
                ? DROP_TRIGGER_BABY
                : DROP_TRIGGER_NORMAL);

    /// <summary>Gives the character the haircut that is shown.</summary>
    [Operation]
    public void OnHairStyleSelectedNew()
    {
        if (currentCharacterCustomizer.Alive() is not { } customizer || currentSkinOnDisplay is not { } hair) return;
        smokeGameObject.Active = true;
        // Saved at once, since the character may still be in the machine when the player leaves.
        CharacterCustomizationMenu.Instance?.CustomizationDelegate.SetHair(customizer.CharacterName, hair);
    }

    private void InitialiseMachine(SnapPoint point)
    {
        currentCharacterCustomizer = point.CurrentSnappables.FirstOrDefault()?.Get<Character>()?.Get<CharacterCustomizer>();
        currentHairStyles = currentCharacterCustomizer?.CharacterCustomizationData?.HairDB?.Skins ?? [];
        var worn = currentCharacterCustomizer?.GetSkin(CustomizationType.Hair);
        // FindIndex returns -1 if the worn hair isn't in the list; Max turns that into 0, the
        // first haircut.
        counter = Math.Max(0, currentHairStyles.ToList().FindIndex(hair => hair == worn));
        Draw();
    }

    private void ResetMachine(SnapPoint point)
    {
        // Must run before the customizer is cleared, since SaveHair reads the character and its
        // hair from it.
        SaveHair();
        currentCharacterCustomizer = null;
        currentHairStyles = [];
        Draw();
    }

    /// <summary>Saves the hair that the character has when it leaves the machine.</summary>
    private void SaveHair()
    {
        if (currentCharacterCustomizer is { } customizer && customizer.GetSkin(CustomizationType.Hair) is { } hair)
            CharacterCustomizationMenu.Instance?.Serializer.SaveCustomization(customizer.CharacterName, CustomizationType.Hair, hair);
    }

    private void ShowOther(int step)
    {
        if (currentHairStyles.Count == 0) return;
        // Adding the count keeps the sum from going negative, so both ends wrap around. With 5
        // haircuts, left from 0 gives (0 - 1 + 5) % 5 = 4, and right from 4 gives 10 % 5 = 0.
        counter = (counter + step + currentHairStyles.Count) % currentHairStyles.Count;
        Draw();
    }

    private void Draw()
    {
        var display = currentCharacterCustomizer?.characterType switch
        {
            CharacterCustomizer.CharacterType.Child => childHairStyleButton,
            CharacterCustomizer.CharacterType.Baby => babyhairStyleButton,
            _ => hairStyleButton,
        };
        foreach (var button in new[] { hairStyleButton, babyhairStyleButton, childHairStyleButton })
            button.Object.Active = button == display && currentSkinOnDisplay is not null;
        if (currentSkinOnDisplay is not { } hair) return;
        // One button serves all haircuts in turn, so a selection made for the previous one is
        // cleared first.
        display.Toggle.IsOn = false;
        display.Initialize(CustomizationType.Hair, hair, isUnlocked: true, onSelectCallback: null);
        // The customizer can't be null here: a haircut is on display only if the list came from
        // one.
        if (currentCharacterCustomizer!.Get<Doll>() is { } doll) display.DrawOn(doll);
    }
}
