using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters.Wardrobe;

namespace Game.Picker.People;

/// <summary>
/// The mode of the character catalogue in which players dress, change or delete a character.
/// The place is darkened, and the character in the middle of the row is enlarged.
/// </summary>
internal sealed class DressingMode(
    Component catalogue, CharacterRow row, DressingButtons buttons, SceneObject? shade, Button? catalogueCloseButton)
{
    private const float EnlargeDelay = 0.3f;
    private const float characterSizeMultiplier = 1.34f;
    private const float EnlargedBabyOffset = 4;
    private const float EnlargedOffset = 7;

    private Routine? enlargeRoutine;
    private int previousItem = -1; // the index of the enlarged character, or -1

    public bool IsOn { get; private set; }

    public void Start()
    {
        if (IsOn) return;
        IsOn = true;
        Foreground.Take(catalogue);
        shade?.Active = true;
        catalogueCloseButton?.Interactable = false;
        row.ShowWhetherSpawned();
        if (row.Count == 0) return;
        row.SetPadding(true);
        enlargeRoutine = catalogue.StartRoutine(EnlargeAfterDelay());
    }

    public void End()
    {
        if (!IsOn) return;
        enlargeRoutine?.Stop();
        ResetEnlargedCharacter();
        if (row.Count > 0) row.SetPadding(false);
        IsOn = false;
        row.ShowWhetherSpawned();
        catalogueCloseButton?.Interactable = true;
        shade?.Active = false;
        buttons.Hide();
        Foreground.Leave(catalogue);
    }

    /// <summary>Whether this is the enlarged character.</summary>
    public bool IsEnlarged(CharacterPickerButton cell) => row.activeCharacterButtons.IndexOf(cell) == previousItem;

    /// <summary>Enlarges the character in the middle.</summary>
    public void EnlargeCurrentCharacter() => IncreaseCharacterSize(row.CurrentItem);

    public void IncreaseCharacterSize(int currentItem)
    {
        if (!IsOn || enlargeRoutine is not null || row.activeCharacterButtons.ElementAtOrDefault(currentItem) is not { } cell) return;
        if (currentItem != previousItem)
        {
            ResetEnlargedCharacter(); // the enlarged character may have been scrolled away
            cell.DisplayArea.LocalScale *= characterSizeMultiplier;
            cell.ForceSetHighlighted();
            previousItem = currentItem;
        }
        var customizer = cell.CharacterGO.Alive()?.Get<CharacterCustomizer>();
        cell.DisplayArea.LocalPosition = new Vector3(
            0, customizer is { characterType: CharacterCustomizer.CharacterType.Baby } ? EnlargedBabyOffset : EnlargedOffset, 0);
        buttons.ShowFor(cell, canBeDressed: customizer is not null);
    }

    public void DecreaseCharacterSize(int currentItem)
    {
        if (!IsOn || row.activeCharacterButtons.ElementAtOrDefault(currentItem) is not { } cell) return;
        cell.DisplayArea.LocalPosition = default;
        if (currentItem != previousItem) return;
        cell.DisplayArea.LocalScale /= characterSizeMultiplier;
        cell.ForceResetHighlighted();
        previousItem = -1;
    }

    /// <summary>Returns the enlarged character to its normal size.</summary>
    public void ResetEnlargedCharacter() => DecreaseCharacterSize(previousItem);

    /// <summary>Called when the enlarged character was deleted.</summary>
    public void ForgetEnlargedCharacter() => previousItem = -1;

    private IEnumerator<Wait> EnlargeAfterDelay()
    {
        yield return Wait.Seconds(EnlargeDelay);
        enlargeRoutine = null;
        EnlargeCurrentCharacter();
    }
}
