using Engine.Interface;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>A button for each expression. In one menu those that the character lacks are enabled, in the other those that it has.</summary>
public sealed class AnimationSelectionMenu : Component
{
    [Setup] private MenuLabels menuLabel;
    [Setup] private List<ButtonData> buttonDataList = [];

    public enum MenuLabels { AddAnimations = 0, EditAnimations = 1 }

    public MenuLabels MenuLabel => menuLabel;

    /// <summary>Updates the menu for a character without any expression.</summary>
    public void ResetMenu() => UpdateMenu([]);

    /// <param name="addedAnimations">The expressions that the character has.</param>
    public void UpdateMenu(IReadOnlyList<string> addedAnimations)
    {
        foreach (var data in buttonDataList)
            data.expressionButton.Interactable = addedAnimations.Contains(data.expressionName) == (menuLabel == MenuLabels.EditAnimations);
    }

    /// <summary>An expression and its button.</summary>
    public sealed class ButtonData
    {
        [Setup] public string expressionName { get; private set; } = "";
        [Setup] public Button expressionButton { get; private set; } = null!;
    }
}
