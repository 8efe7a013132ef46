using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Picker;

// The cells of things. Those of ready-made things are made for the list that is shown, and go with it.
public sealed partial class ObjectPicker
{
    [Setup] private DIYSpawnButton? spawnButtonPrefab;

    private readonly Dictionary<string, DIYSpawnButton> objectNameToButtonsMap = [];

    /// <summary>The cell of a ready-made thing; nothing if nobody can make that.</summary>
    /// <param name="parent">The list that it is for.</param>
    public DIYSpawnButton? GetButton(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent) =>
        objectNameToButtonsMap.GetValueOrDefault(objectData.objectName).Alive() ?? AddPremadeObject(objectData, parent);

    /// <summary>Forgets a cell that is about to go.</summary>
    public void RemoveButton(DIYSpawnButton button) => objectNameToButtonsMap.Remove(button.Name);

    private DIYSpawnButton? AddPremadeObject(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent)
    {
        if (spawnButtonPrefab is null || DIYObjectLibrary.Instance?.GetPremadeObject(objectData.objectName) is not { } template) return null;
        var button = spawnButtonPrefab.Object.Copy(parent).Get<DIYSpawnButton>()!;
        button.Initialize(objectData.diyObjectType, objectData.objectName, template, SpawnObject);
        return objectNameToButtonsMap[objectData.objectName] = button;
    }
}
