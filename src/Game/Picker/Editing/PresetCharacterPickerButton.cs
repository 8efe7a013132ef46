using Engine.Drawing;
using Engine.Objects;
using Game.Characters;
using Game.Picker.People;

namespace Game.Picker.Editing;

/// <summary>A silhouette from which a new character can be made. Only its face is visible.</summary>
public sealed class PresetCharacterPickerButton : CharacterPickerButton
{
    private const int PrefixLength = 7; // the length of "Preset_", which isn't displayed

    [Setup] private SceneObject characterFaceImage = null!; // in front of the silhouette

    public override void Draw(Character character)
    {
        base.Draw(character);
        var name = character.GetName();
        UpdateDisplayText(name.Length > PrefixLength ? name[PrefixLength..] : name);
        ShowFace(CreatePreview(character, characterFaceImage));
    }

    public void ApplySilhouetteEffect() => ApplySilhouette();

    [Operation]
    public override void OnCharacterSelected() => RaiseClicked();

    private static void ShowFace(SceneObject preview)
    {
        var head = preview.Child("Main/neck/head")!;
        foreach (var part in preview.AllBelow<Sprite>(inactiveToo: true))
            if (!part.Object.IsBelow(head)) part.Enabled = false;
    }
}
