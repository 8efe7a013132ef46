using Engine.Objects;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

// The cells of items. Those of ready-made items are created for the list that is shown, and destroyed with it.
public sealed partial class ObjectPicker
{
    [Setup] private DIYSpawnButton? spawnButtonPrefab;

    private readonly Dictionary<string, DIYSpawnButton> objectNameToButtonsMap = [];

    /// <summary>Returns the cell of a ready-made item, or null if the item can't be created.</summary>
    /// <param name="parent">The list that a new cell is added to.</param>
    public DIYSpawnButton? GetButton(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent) =>
        objectNameToButtonsMap.GetValueOrDefault(objectData.objectName).Alive() ?? AddPremadeObject(objectData, parent);

    /// <summary>Forgets a cell that is about to be destroyed.</summary>
    public void RemoveButton(DIYSpawnButton button) => objectNameToButtonsMap.Remove(button.Name);

    private DIYSpawnButton? AddPremadeObject(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent)
    {
        if (spawnButtonPrefab is null || DIYObjectLibrary.Instance?.GetPremadeObject(objectData.objectName) is not { } template)
            return null;
        var button = spawnButtonPrefab.Object.Copy(parent).Get<DIYSpawnButton>()!;
        button.Initialize(objectData.diyObjectType, objectData.objectName, template, SpawnObject);
        return objectNameToButtonsMap[objectData.objectName] = button;
    }
}
