using Engine.Interface;
using Engine.Objects;

namespace Game.Lessons.Gates;

/// <summary>Shows lessons where the menu of own scenes has its buttons.</summary>
public sealed class DIYScenesMenuTutorialManager : Component
{
    [Setup] private Button picnicButton = null!;
    [Setup] private Button createButton = null!;
    [Setup] private Button birthdayButton = null!;

    public SceneObject PicnicButton => picnicButton.Object;

    public SceneObject CreateButton => createButton.Object;

    public SceneObject BirthdayButton => birthdayButton.Object;
}
