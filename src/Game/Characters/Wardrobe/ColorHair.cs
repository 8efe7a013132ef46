using Engine.Objects;
using Engine.Physics;
using Game.Behaviours.Looks;

namespace Game.Characters.Wardrobe;

/// <summary>The part of a character where the hair can be dyed by a <see cref="HairColorChanger"/> that touches it.</summary>
public sealed class ColorHair : Component
{
    private const string HAIR = "Hair";

    private Recolorer? recolorer;
    private Character? currentCharacter;
    private HairColorChanger? hairColorChanger;

    protected override void OnCreated()
    {
        recolorer = FindAbove<CharacterCustomizer>()?.Object.AllBelow<Recolorer>()
            .FindLast(static candidate => candidate.Name.StartsWith(HAIR, StringComparison.Ordinal));
        currentCharacter = recolorer?.FindAbove<Character>();
    }

    protected override void OnContactEnter(Collider other) => hairColorChanger = other.Get<HairColorChanger>();

    /// <summary>Dyes the hair in the colour of the object that touched it last, and saves that.</summary>
    [Operation]
    public void ChangeHairColor()
    {
        if (hairColorChanger.Alive() is not { } changer) return;
        recolorer?.Recolor(changer.HairColor);
        if (currentCharacter is not null)
            CharacterCustomizationMenu.Instance?.CustomizationDelegate.SetHairColor(currentCharacter.GetName(), changer.HairColor);
        hairColorChanger = null;
    }
}
