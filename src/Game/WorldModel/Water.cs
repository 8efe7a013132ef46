using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>A surface of water. Items that land here are surrounded by ripples until they are picked up.</summary>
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

    private void AddRipples(Draggable item)
    {
        if (item.Get<Collider>() is not { } collider) return;
        var ripples = ripple.Copy(item.Object);
        var scale = collider.Bounds.Size.X / rippleWidth;
        ripples.LocalPosition = new Vector3(0, -RippleOffset * scale, RippleDepth);
        ripples.LocalScale = new Vector3(scale, scale, 1);
        item.OnPickedUpEvent += RemoveRipples;

        void RemoveRipples()
        {
            item.OnPickedUpEvent -= RemoveRipples;
            ripples.Alive()?.Destroy();
        }
    }
}
