using Engine.Objects;

namespace Engine.Drawing;

/// <summary>
/// All drawables from back to front. The object tree is only read again after it has changed, but everything is sorted by depth
/// each time.
/// </summary>
internal sealed class DrawingOrder
{
    private readonly DrawList outermost = new();
    private readonly List<Drawable> drawables = [];
    private readonly List<Mask> masks = [];
    private readonly List<Camera> cameras = [];
    private int revision = -1;

    public List<Drawable> Drawables => drawables;

    public List<Mask> Masks => masks;

    /// <summary>The cameras that draw on the screen, in their order.</summary>
    public List<Camera> Cameras => cameras;

    /// <summary>Updates the order. Returns whether anything was added or removed.</summary>
    public bool Update()
    {
        var hasChanged = revision != Scenes.Revision;
        if (hasChanged) ReadTrees();
        drawables.Clear();
        Collect(outermost, null);
        return hasChanged;
    }

    private void ReadTrees()
    {
        revision = Scenes.Revision;
        outermost.Clear();
        masks.Clear();
        cameras.Clear();
        foreach (var scene in Scenes.Live)
        {
            foreach (var root in scene.Roots) Read(root, new TreeContext(outermost, outermost, null, null));
        }
    }

    private void Read(SceneObject thing, TreeContext context)
    {
        if (!thing.IsActive) return;
        foreach (var component in thing.Components)
        {
            if (component is SortingGroup { IsRunning: false, HidesAllWhenDisabled: true }) return;
            if (component.IsRunning) context = Register(component, context);
        }
        foreach (var component in thing.Components)
            if (component is Drawable { IsRunning: true } drawable) Place(drawable, context);
        foreach (var child in thing.Children) Read(child, context);
    }

    /// <summary>Registers a component that affects everything on and below its object.</summary>
    private TreeContext Register(Component component, TreeContext context)
    {
        switch (component)
        {
            case SortingGroup group:
                Place(group, context);
                group.Members.Clear();
                group.Members.IsInTreeOrder = group.IsInTreeOrder;
                return context with
                {
                    DrawList = group.Members,
                    SortedDrawList = group.IsInTreeOrder ? context.SortedDrawList : group.Members
                };
            case Clip clip:
                clip.Outer = context.Clip;
                return context with { Clip = clip };
            case Fade fade:
                fade.Outer = context.Fade;
                return context with { Fade = fade };
            case Mask mask:
                masks.Add(mask);
                return context;
            case Camera camera:
                cameras.Insert(cameras.FindLastIndex(other => other.Order <= camera.Order) + 1, camera);
                return context;
            default:
                return context;
        }
    }

    /// <summary>Adds an item at its place in the tree, or beside the canvas above it if the item names its own layer.</summary>
    private static void Place(Layered item, TreeContext context)
    {
        item.Clip = context.Clip;
        item.Fade = context.Fade;
        (item.HasOwnLayer ? context.SortedDrawList : context.DrawList).Add(item);
    }

    private void Collect(DrawList drawList, string? layer)
    {
        drawList.Sort();
        foreach (var item in drawList.Items)
        {
            item.EffectiveLayer = layer ?? item.Layer;
            if (item is SortingGroup group) Collect(group.Members, item.EffectiveLayer);
            else drawables.Add((Drawable)item);
        }
    }

    /// <param name="DrawList">Receives the drawables below.</param>
    /// <param name="SortedDrawList">Receives those that name a layer of their own.</param>
    private readonly record struct TreeContext(DrawList DrawList, DrawList SortedDrawList, Clip? Clip, Fade? Fade);
}
