using Engine.Interface;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>A card for each expression: in one menu those that somebody can still learn can be pressed, in the other those that she knows.</summary>
public sealed class AnimationSelectionMenu : Component
{
    [Setup] private MenuLabels menuLabel;
    [Setup] private List<ButtonData> buttonDataList = [];

    public enum MenuLabels { AddAnimations = 0, EditAnimations = 1 }

    public MenuLabels MenuLabel => menuLabel;

    /// <summary>As for somebody without any expression.</summary>
    public void ResetMenu() => UpdateMenu([]);

    /// <param name="addedAnimations">The faces that have a photo.</param>
    public void UpdateMenu(IReadOnlyList<string> addedAnimations)
    {
        foreach (var its in buttonDataList) its.expressionButton.Interactable = addedAnimations.Contains(its.expressionName) == (menuLabel == MenuLabels.EditAnimations);
    }

    /// <summary>An expression, and its card.</summary>
    public sealed class ButtonData
    {
        [Setup] public string expressionName { get; private set; } = "";
        [Setup] public Button expressionButton { get; private set; } = null!;
    }
}
