using Engine.Drawing;
using Engine.Objects;
using Game.Diy.People;
using Game.Picker.People;
using Game.WorldModel.Made;

namespace Game.Picker.Editing;

/// <summary>Everybody whom players made, of photos or of the game's own clothes.</summary>
public sealed class MadePeopleTray : MadeTray
{
    [Setup] private V3B maker = null!; // of the next one
    [Setup] private SceneObject explanation = null!; // shows how it is done, until there is somebody

    protected override int Count => People.Count;

    private static List<CharacterPickerButton> People => [.. ObjectPicker.CharacterInstance?.CharacterPickerButtons.Where(static person => person.IsDiy) ?? []];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var isAnybodyThere = Count > 0;
        explanation.Active = !isAnybodyThere;
        foreach (var cell in Cells) cell.Object.Active = isAnybodyThere;
    }

    protected override Picture? PhotoOf(int index) => People[index].Portrait;

    protected override void ShowLarge(int index)
    {
        var cell = People[index];
        if (DiyCreatorList.Create(cell.diyObjectType, cell.objectName) is not { } somebody) return;
        objectOverlay.Initialize(somebody, cell);
        somebody.Destroy();
    }

    protected override void OpenCamera() => maker.StartCapture();
}
