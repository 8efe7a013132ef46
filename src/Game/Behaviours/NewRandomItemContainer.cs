using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Behaviours;

/// <summary>A fridge that fills up again by itself. For now it only keeps what it has.</summary>
public sealed class NewRandomItemContainer : Container
{
    private int numItemsGenerated;

    public RandomItemContainerData Serialize(Func<Base, BaseData> getBaseData, bool isSerializedScene) =>
        isSerializedScene ? new RandomItemContainerData { objects = Serialize(getBaseData).objects, numItemsGenerated = numItemsGenerated } : new RandomItemContainerData();

    public IEnumerator<Wait> Deserialize(RandomItemContainerData? data, Action<BaseData, Action<SceneObject?>> getObject)
    {
        yield return StartRoutine(Deserialize((ContainerData?)data, getObject));
        if (data is not null) numItemsGenerated = data.numItemsGenerated;
    }
}
