using Engine.Content;
using Engine.Drawing;
using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Ready-made objects, of the kinds that players make themselves, for one or more places.</summary>
public sealed class PreMadeDiyObjectsList : Asset
{
    [Setup] private List<ObjectToTypeData> inGameObjectsTypeData = [];

    private readonly Dictionary<(ObjectPickerRoom, ObjectType), List<ObjectToTypeData>> roomToObjectsMap = [];
    private bool hasInitialized;

    /// <summary>Shown on the catalogue's tabs instead of the rooms' own pictures, which don't suit a garden. Null to keep those.</summary>
    [Setup] public Picture? sign { get; private set; }

    public IReadOnlyList<ObjectToTypeData> InGameObjectsTypeData => inGameObjectsTypeData;

    /// <summary>Sorts the objects by room and kind, once, and removes those without a template.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        inGameObjectsTypeData.RemoveAll(static data => string.IsNullOrEmpty(data.assetRef.Key));
        foreach (var data in inGameObjectsTypeData)
        {
            if (!data.assetRef.IsValid) continue;
            if (!roomToObjectsMap.TryGetValue((data.room, data.roomType), out var objects))
                roomToObjectsMap[(data.room, data.roomType)] = objects = [];
            objects.Add(data);
        }
        hasInitialized = true;
    }

    public List<ObjectToTypeData> GetObjects(ObjectPickerRoom room, ObjectType objectType) =>
        roomToObjectsMap.GetValueOrDefault((room, objectType)) ?? [];

    /// <summary>One ready-made object: its name, its template, and where the catalogue shows it.</summary>
    public sealed class ObjectToTypeData
    {
        [Setup] public string objectName { get; set; } = "";
        [Setup] public AssetReference<SceneObject> assetRef { get; set; }
        [Setup] public DiyObjectType diyObjectType { get; set; }
        [Setup] public ObjectPickerRoom room { get; set; } = ObjectPickerRoom.None;
        [Setup] public ObjectType roomType { get; set; } = ObjectType.None;
    }
}
