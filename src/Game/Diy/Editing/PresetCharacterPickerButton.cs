/*
 * Draws a cell as its base class does, then shortens the name on it; a choice is only announced.
 */
using Engine.Objects;
using Game.Characters;

namespace Game.Diy.Editing;

/// <summary>Somebody to begin with, as a silhouette.</summary>
public sealed class PresetCharacterPickerButton : CharacterPickerButton
{
    private const int PrefixLength = 7; // of "Preset_Girl"

    public override void Draw(Character character)
    {
        base.Draw(character);
        var name = character.GetName();
        // "Preset_Girl" becomes "Girl"; a name of 7 characters or fewer stays whole, so the text
        // isn't cut to nothing.
        UpdateDisplayText(name.Length > PrefixLength ? name[PrefixLength..] : name);
    }

    public void ApplySilhouetteEffect() => ApplySilhouette();

    [Operation]
    public override void OnCharacterSelected() => AnnounceChoice();
}
