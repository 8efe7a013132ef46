using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.Lessons;

/// <summary>The guides would like company, and point at the button behind which everybody waits. Whoever presses it knows.</summary>
public sealed class CharacterPickerTutorial : Lesson
{
    [Setup] private Dialogue primaryMessage = null!;
    [Setup] private Button characterPickerButton = null!;

    protected override IEnumerable<Step> Plan() => [new Step { says = primaryMessage, target = characterPickerButton.Object, until = Until.Pressed }];
}
