using Engine.Objects;
using Game.App.Screens;
using Game.Diy.Imaging;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>The screen on which items and characters are made, with a tab for each type. Closes when one has been made.</summary>
public sealed class CreateScreenOverlay : Component
{
    [Setup] private List<CreateScreenButton> buttonList = [];

    private CreateScreenButton? currentlyActiveButton;

    protected override void OnCreated()
    {
        foreach (var button in buttonList) button.Initialize(this);
        if (currentlyActiveButton is null) buttonList.FirstOrDefault()?.OnSelected();
    }

    protected override void OnEnabled()
    {
        Foreground.Take(this, coversWorld: true);
        ObjectCreator.OnNewObjectCreatedEvent += Close;
        V3B.OnCharacterSpawnedEvent += Close;
    }

    protected override void OnDisabled()
    {
        ObjectCreator.OnNewObjectCreatedEvent -= Close;
        V3B.OnCharacterSpawnedEvent -= Close;
    }

    /// <summary>Selects a tab. Returns false if it was selected already.</summary>
    public bool SwitchSections(CreateScreenButton newButton)
    {
        if (newButton == currentlyActiveButton) return false;
        (currentlyActiveButton ?? newButton).Deselect();
        currentlyActiveButton = newButton;
        return true;
    }

    private void Close(SceneObject createdObject) => FindAbove<Trellum.UI.Overlay>()?.Dismiss();
}
