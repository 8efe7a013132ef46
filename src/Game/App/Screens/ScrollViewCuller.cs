using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows the entries of a long list that are between two points, and hides the others.</summary>
public sealed class ScrollViewCuller : Component
{
    [Setup] private SceneObject maxCullingPoint = null!;
    [Setup] private SceneObject minCullingPoint = null!;

    private readonly List<IScrollViewCulled> objects = [];
    private ScrollView? scrollRect;
    private (Vector2 Position, Vector2 Size, Vector2 Window) lastLayout;

    protected override void OnCreated() => scrollRect = Get<ScrollView>();

    /// <summary>Updates all entries if the list was scrolled or its size or that of its window has changed.</summary>
    protected override void OnFrame()
    {
        if (scrollRect is null) return;
        var frame = Frame.Of(scrollRect.Content);
        var layout = (frame.Position, frame.Size, Frame.Of(scrollRect.Object).Size);
        if (lastLayout == layout) return;
        lastLayout = layout;
        UpdateObjects();
    }

    public void Add(IScrollViewCulled entry)
    {
        objects.Add(entry);
        Update(entry, minCullingPoint.Position.Flat(), maxCullingPoint.Position.Flat());
    }

    public void Remove(IScrollViewCulled entry)
    {
        objects.Remove(entry);
        UpdateObjects();
    }

    /// <summary>Removes all entries without showing or hiding them.</summary>
    public void Clear() => objects.Clear();

    [Operation]
    public void UpdateObjects()
    {
        var min = minCullingPoint.Position.Flat();
        var max = maxCullingPoint.Position.Flat();
        for (var i = 0; i < objects.Count; i++) Update(objects[i], min, max);
    }

    private void Update(IScrollViewCulled entry, Vector2 min, Vector2 max)
    {
        if (ShouldBeVisible(entry, min, max)) entry.Show(this);
        else entry.Hide();
    }

    private bool ShouldBeVisible(IScrollViewCulled entry, Vector2 min, Vector2 max)
    {
        if (entry.isNull()) return true;
        var position = entry.GetPosition();
        return (scrollRect is not { Vertical: true } || (position.Y > min.Y && position.Y < max.Y))
            && (scrollRect is not { Horizontal: true } || (position.X > min.X && position.X < max.X));
    }
}
