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

    private List<CharacterPickerButton> people = [];

    protected override int Count => people.Count;

    protected override void OnEnabled()
    {
        people = [.. (ObjectPicker.CharacterInstance?.CharacterPickerButtons ?? []).Where(static person => person.IsDiy).OrderBy(AgeOf, StringComparer.Ordinal)];
        base.OnEnabled();
        var isAnybodyThere = Count > 0;
        explanation.Active = !isAnybodyThere;
        List.Active = isAnybodyThere;
    }

    protected override Picture? PhotoOf(int index) => people[index].Portrait;

    protected override void ShowLarge(int index)
    {
        var cell = people[index];
        if (DiyCreatorList.Create(cell.diyObjectType, cell.objectName) is not { } somebody) return;
        objectOverlay.Initialize(somebody, cell);
        somebody.Destroy();
    }

    protected override void OpenCamera() => maker.StartCapture();

    /// <summary>On the page they stand by kinds.</summary>
    private static string AgeOf(CharacterPickerButton person) => DIYSerializer.AgeOf(DIYObjectLibrary.Instance?.GetObjectFiles(person.diyObjectType, person.objectName) ?? []);
}
