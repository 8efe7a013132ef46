/*
 * Looks up the drawer above it once, on creation, and turns each Scroll into a push whose
 * direction follows the sign of speed.
 */
using Engine;
using Engine.Objects;

namespace Game.Behaviours.Furniture;

/// <summary>A button in a drawer that scrolls its contents.</summary>
public sealed class DrawerScroller : Component
{
    [Setup] private float speed = 0.25f;

    private Drawer? drawer;

    protected override void OnCreated() => drawer = FindAbove<Drawer>();

    [Operation]
    public void Scroll()
    {
        if (drawer is null) Log.Error($"{Name} - No Drawer Found!");
        else drawer.AddVelocity(speed);
    }
}
