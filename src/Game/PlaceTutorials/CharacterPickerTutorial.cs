using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.PlaceTutorials;

/// <summary>Points at the button that opens the page of characters. Pressing it completes the tutorial.</summary>
public sealed class CharacterPickerTutorial : StepByStepTutorial
{
    [Setup] private Dialogue primaryMessage = null!;
    [Setup] private Button characterPickerButton = null!;

    protected override IEnumerable<Step> Plan() =>
        [new Step { says = primaryMessage, target = characterPickerButton.Object, until = Until.Pressed }];
}
