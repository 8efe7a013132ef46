using Engine.Objects;
using Game.App.Screens;
using Game.Diy.Imaging;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>The table on which things are made: a tab for each sort of them. What was made is in the room, so the table makes way for it.</summary>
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
        ObjectCreator.OnNewObjectCreatedEvent += MakeWay;
        V3B.OnCharacterSpawnedEvent += MakeWay;
    }

    protected override void OnDisabled()
    {
        ObjectCreator.OnNewObjectCreatedEvent -= MakeWay;
        V3B.OnCharacterSpawnedEvent -= MakeWay;
    }

    /// <summary>Answers whether another tab is chosen now.</summary>
    public bool SwitchSections(CreateScreenButton newButton)
    {
        if (newButton == currentlyActiveButton) return false;
        (currentlyActiveButton ?? newButton).Deselect();
        currentlyActiveButton = newButton;
        return true;
    }

    private void MakeWay(SceneObject made) => FindAbove<Trellum.UI.Overlay>()?.Dismiss();
}
