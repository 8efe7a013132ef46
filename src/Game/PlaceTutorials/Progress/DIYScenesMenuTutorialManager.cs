using Engine.Interface;
using Engine.Objects;

namespace Game.PlaceTutorials.Progress;

/// <summary>Gives tutorials access to the buttons in the menu of own scenes.</summary>
public sealed class DIYScenesMenuTutorialManager : Component
{
    [Setup] private Button picnicButton = null!;
    [Setup] private Button createButton = null!;
    [Setup] private Button birthdayButton = null!;

    public SceneObject PicnicButton => picnicButton.Object;

    public SceneObject CreateButton => createButton.Object;

    public SceneObject BirthdayButton => birthdayButton.Object;
}
