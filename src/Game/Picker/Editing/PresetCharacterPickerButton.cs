using Engine.Drawing;
using Engine.Objects;
using Game.Characters;
using Game.Picker.People;

namespace Game.Picker.Editing;

/// <summary>Somebody to begin with: a silhouette that waits for its clothes. Only the face is there already.</summary>
public sealed class PresetCharacterPickerButton : CharacterPickerButton
{
    private const int PrefixLength = 7; // of "Preset_Girl"

    [Setup] private SceneObject characterFaceImage = null!; // before the silhouette

    public override void Draw(Character character)
    {
        base.Draw(character);
        var name = character.GetName();
        UpdateDisplayText(name.Length > PrefixLength ? name[PrefixLength..] : name);
        ShowFace(MakeLikeness(character, characterFaceImage));
    }

    public void ApplySilhouetteEffect() => ApplySilhouette();

    [Operation]
    public override void OnCharacterSelected() => AnnounceChoice();

    private static void ShowFace(SceneObject likeness)
    {
        var head = likeness.Child("Main/neck/head")!;
        foreach (var part in likeness.AllBelow<Sprite>(inactiveToo: true))
            if (!part.Object.IsBelow(head)) part.Enabled = false;
    }
}
