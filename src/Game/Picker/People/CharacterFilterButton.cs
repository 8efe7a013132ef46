/*
 * On a click, hands its type to the CharacterFilter found above it, and does nothing if there is
 * none.
 */
using Engine.Interface;
using Engine.Objects;
using static Game.Characters.CharacterFilterType;

namespace Game.Picker.People;

/// <summary>Shows only the characters of one type.</summary>
public sealed class CharacterFilterButton : Component
{
    [Setup] private CharacterType characterType;

    public CharacterType CharacterType => characterType;

    /// <summary>
    /// Requires a Button on the same object.
    /// </summary>
    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    [Operation]
    public void OnClick() => FindAbove<CharacterFilter>()?.Choose(characterType);
}
