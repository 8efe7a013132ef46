using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Audio;
using Game.Behaviours.Looks;
using Game.WorldModel;

namespace Game.Characters.Wardrobe;

/// <summary>The characters in the mirror of the dressing room. Each is created when it is first dressed, and kept.</summary>
/// <param name="characterPlacement">The parent of the characters.</param>
/// <param name="sizes">The scales of the characters, in interface units per world unit.</param>
internal sealed class MirrorPreviews(SceneObject characterPlacement, Dictionary<CharacterCustomizer.CharacterType, float> sizes)
{
    private readonly Dictionary<string, CharacterCustomizer> characterCustomizerMap = [];

    public CharacterCustomizer GetOrCreate(Character templateCharacter)
    {
        var name = templateCharacter.GetName();
        return Find(name) ?? (characterCustomizerMap[name] = Create(templateCharacter.Object));
    }

    public CharacterCustomizer? Find(string characterName) => characterCustomizerMap.GetValueOrDefault(characterName);

    public void Remove(string characterName)
    {
        if (characterCustomizerMap.Remove(characterName, out var preview) && !preview.IsDestroyed) preview.Object.Destroy();
    }

    /// <summary>Creates a character that looks and moves like the original, but can't be picked up, fed or saved.</summary>
    private CharacterCustomizer Create(SceneObject template)
    {
        var preview = ObjectPreview.Make(template, characterPlacement,
            keep: static part => part is Animator or SFXPlayer or Base or CharacterCustomizer or Reskinner or Recolorer);
        preview.Get<Base>()!.TurnOffZIndexAutoSort();
        var customizer = preview.Get<CharacterCustomizer>()!;
        preview.LocalScale = new Vector3(sizes.GetValueOrDefault(customizer.characterType, 100));
        return customizer;
    }
}
