using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;

namespace Game.WorldModel;

/// <summary>A surface of water. Items that land here are surrounded by ripples until they leave it.</summary>
public sealed class Water : Surface
{
    private const float RippleOffset = 0.1f;
    private const float RippleDepth = -0.002f;

    [Setup] private SceneObject ripple = null!;
    [Setup] private float rippleWidth = 1.28f;

    internal override void OnItemLanded(Draggable item)
    {
        base.OnItemLanded(item);
        AddRipples(item);
    }

    /// <summary>Adds ripples as wide as the item at its lower edge.</summary>
    private void AddRipples(Draggable item)
    {
        if (item.Get<Collider>() is not { } collider) return;
        var area = collider.Bounds;
        var scale = area.Size.X / rippleWidth;
        var ripples = ripple.Copy(new Vector3(area.Center.X, area.Min.Y - RippleOffset * scale, item.Object.Position.Z + RippleDepth));
        ripples.LocalScale = new Vector3(scale, scale, 1);
        ripples.SetParent(item.Object); // keeps this size, even if the item is scaled
        var waterline = item.Get<ICharacter>() is null ? null : item.Object.Child("Main")?.Add<Waterline>();
        waterline?.Height = RippleOffset * scale;
        item.OnPickedUpEvent += RemoveRipples;
        item.OnFallStartEvent += RemoveRipplesFromFalling;

        void RemoveRipplesFromFalling(Vector3 destination) => RemoveRipples(); // the player may have deleted the bath

        void RemoveRipples()
        {
            item.OnPickedUpEvent -= RemoveRipples;
            item.OnFallStartEvent -= RemoveRipplesFromFalling;
            ripples.Alive()?.Destroy();
            waterline.Alive()?.Destroy();
        }
    }
}
