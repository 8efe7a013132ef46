using System.Numerics;
using Engine.Animation;
using Engine.Dolls;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>
/// Marks a copy that shows what an object or a character looks like, for a button, a list or a mirror.
/// It has only the components that are drawn, and can't be touched, fed or saved.
/// </summary>
public sealed class ObjectPreview : Component
{
    /// <summary>
    /// Creates a preview in the middle of an object. On the interface it is drawn at its place in the tree, and clipped like the holder.
    /// </summary>
    /// <param name="maxSize">The width and height into which it has to fit, in the holder's units; null keeps the template's scale.</param>
    /// <param name="keep">
    /// Selects other components to copy. A copied <see cref="Animator"/> keeps playing, but its clips can only call what was copied too.
    /// </param>
    public static SceneObject Make(SceneObject template, SceneObject holder, Vector2? maxSize = null, Predicate<Component>? keep = null)
    {
        var copy = ObjectCopier.MakeDetached(template, component =>
            component is Layered or Mask or Clip or Fade or Doll or IVisibilityRule || keep?.Invoke(component) == true);
        foreach (var rule in copy.AllBelow<IVisibilityRule>(inactiveToo: true))
        {
            rule.ApplyVisibility();
            ((Component)rule).Object.Remove((Component)rule);
        }
        copy.Name = nameof(ObjectPreview);
        copy.Add<ObjectPreview>();
        var group = copy.Get<SortingGroup>() ?? copy.Add<SortingGroup>();
        group.Layer = "";
        group.Order = 0;
        var middle = holder.Frame?.Area.Center ?? default;
        copy.LocalAngle = 0;
        copy.LocalPosition = new Vector3(middle, 0);
        if (maxSize is { } size) Fit(copy, middle, size);
        copy.Active = true;
        copy.AddToParent(holder);
        copy.ActivateIfDue();
        return copy;
    }

    private static void Fit(SceneObject copy, Vector2 middle, Vector2 maxSize)
    {
        copy.LocalScale = Vector3.One;
        var area = GetVisibleArea(copy, copy.FromWorld);
        if (area.IsEmpty) return;
        var scale = Math.Min(maxSize.X / area.Size.X, maxSize.Y / area.Size.Y);
        copy.LocalScale = new Vector3(scale, scale, 1);
        copy.LocalPosition = new Vector3(middle - area.Center * scale, 0);
    }

    /// <summary>Returns the box around everything visible. For sprites that are drawn only inside a mask, the mask counts.</summary>
    private static Bounds GetVisibleArea(SceneObject thing, Matrix3x2 fromWorld)
    {
        var area = Bounds.Empty;
        foreach (var component in thing.Components)
        {
            if (component is Mask mask) area = area.With(Bounds.Around(mask.LocalBounds, thing.ToWorld * fromWorld));
            if (component is not Drawable { Enabled: true } drawable || component is Sprite { Masks: MaskInteraction.Inside }) continue;
            var visible = drawable is Sprite sprite ? sprite.VisibleBounds : drawable.LocalBounds;
            if (!visible.IsEmpty) area = area.With(Bounds.Around(visible, thing.ToWorld * fromWorld));
        }
        foreach (var child in thing.Children)
            if (child.Active) area = area.With(GetVisibleArea(child, fromWorld));
        return area;
    }
}
