using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Lets everything on a piece of furniture move with it, in its own size, while the piece is placed in the scene editor.</summary>
public sealed class DiySnapPointReverseScale : Component
{
    private ItemsOnFurniture? itemsOnFurniture;

    protected override void OnEnabled() => itemsOnFurniture = new ItemsOnFurniture(Object);

    protected override void OnDisabled() => itemsOnFurniture?.RestoreDepth();

    protected override void OnLateFrame()
    {
        itemsOnFurniture?.FollowFurniture();
        itemsOnFurniture?.KeepInFrontOf(Object);
    }
}
