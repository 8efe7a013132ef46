using Engine.Interface;
using Engine.Objects;
using Game.Diy.Editing;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>Two buttons that select the previous and the next part of a character made from photos, however small the parts are.</summary>
public sealed class CharacterBodyPartSwitcher : Component
{
    [Setup] private Button prevButton = null!;
    [Setup] private Button nextButton = null!;
    [Setup] private TransformationPlugin transformationPlugin = null!;

    private CreateCharacterFromImages? characterCreator;
    private int currentIndex;

    protected override void OnCreated()
    {
        prevButton.OnClick += SelectPreviousPart;
        nextButton.OnClick += SelectNextPart;
    }

    protected override void OnDestroyed()
    {
        prevButton.OnClick -= SelectPreviousPart;
        nextButton.OnClick -= SelectNextPart;
    }

    /// <summary>Sets the character whose parts are selected.</summary>
    public void Initialize(CreateCharacterFromImages characterCreator)
    {
        this.characterCreator = characterCreator;
        currentIndex = 0;
        Deactivate();
    }

    /// <summary>Shows the buttons after a part was selected, if they lead to another part. They continue from the selected one.</summary>
    public void Activate(string bodyPart)
    {
        if (characterCreator is not { } rig) return;
        var parts = rig.CharacterDataList;
        ShowButtons(parts.Any(part => part.bodyPartName != bodyPart && CanSelect(rig, part)));
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i].bodyPartName != bodyPart) continue;
            currentIndex = i;
            return;
        }
    }

    public void Deactivate() => ShowButtons(false);

    public void SelectNextPart() => Step(1);

    public void SelectPreviousPart() => Step(-1);

    /// <summary>Whether a part is visible and has a photo.</summary>
    private static bool CanSelect(CreateCharacterFromImages rig, CreateCharacterFromImages.CharacterData part) =>
        rig.IsSpriteSet(part.bodyPartName) && part.targetSpriteRenderer.Picture is not null;

    /// <summary>Selects the nearest visible part with a photo in one direction, which may be the same one again.</summary>
    /// <param name="direction">1 for the next part, -1 for the previous one.</param>
    private void Step(int direction)
    {
        if (characterCreator.Alive() is not { } rig) return;
        var parts = rig.CharacterDataList;
        for (var steps = 1; steps <= parts.Count; steps++)
        {
            var index = (currentIndex + steps * direction + parts.Count) % parts.Count;
            if (!CanSelect(rig, parts[index])) continue;
            currentIndex = index;
            transformationPlugin.SelectGameObject(parts[index].targetSpriteRenderer.Object);
            return;
        }
    }

    private void ShowButtons(bool areShown)
    {
        prevButton.Object.Active = areShown;
        nextButton.Object.Active = areShown;
    }
}
