using System.Numerics;
using Engine.Animation;
using Engine.Dolls;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>What a thing or a person looks like, for a button, a list or a mirror: a copy of the looks alone, which can't be touched, fed or saved.</summary>
public sealed class Likeness : Component
{
    /// <summary>Hangs a likeness into the middle of an object. On the interface it is drawn at its place in the tree, and cut off where a list ends.</summary>
    /// <param name="room">It is made to fit into this width and height, in the holder's units. Without it, it has the template's own scale.</param>
    /// <param name="keep">What else comes along. With its <see cref="Animator"/> it moves; of what clips call, only that happens which is there.</param>
    public static SceneObject Make(SceneObject template, SceneObject holder, Vector2? room = null, Predicate<Component>? keep = null)
    {
        var copy = Copies.MakeDetached(template, component => component is Layered or Mask or Clip or Fade or Doll or IShapesLooks || keep?.Invoke(component) == true);
        foreach (var shaper in copy.AllBelow<IShapesLooks>(inactiveToo: true))
        {
            shaper.ShapeLooks();
            ((Component)shaper).Object.Remove((Component)shaper);
        }
        copy.Name = nameof(Likeness);
        copy.Add<Likeness>();
        var group = copy.Get<SortingGroup>() ?? copy.Add<SortingGroup>();
        (group.Layer, group.Order) = ("", 0);
        var middle = holder.Frame?.Area.Center ?? default;
        copy.LocalAngle = 0;
        copy.LocalPosition = new Vector3(middle, 0);
        if (room is { } size) Fit(copy, middle, size);
        copy.Active = true;
        copy.Hang(holder);
        copy.WakeIfDue();
        return copy;
    }

    private static void Fit(SceneObject copy, Vector2 middle, Vector2 room)
    {
        copy.LocalScale = Vector3.One;
        var area = AreaOf(copy, copy.FromWorld);
        if (area.IsEmpty) return;
        var scale = Math.Min(room.X / area.Size.X, room.Y / area.Size.Y);
        copy.LocalScale = new Vector3(scale, scale, 1);
        copy.LocalPosition = new Vector3(middle - area.Center * scale, 0);
    }

    /// <summary>The box around all that can be seen. What looks out of a window counts as far as that.</summary>
    private static Bounds AreaOf(SceneObject thing, Matrix3x2 fromWorld)
    {
        var area = Bounds.Empty;
        foreach (var component in thing.Components)
        {
            if (component is Mask window) area = area.With(Bounds.Around(window.LocalBounds, thing.ToWorld * fromWorld));
            if (component is not Drawable { Enabled: true } drawable || component is Sprite { Masks: MaskInteraction.Inside }) continue;
            var drawn = drawable is Sprite sprite ? sprite.DrawnBounds : drawable.LocalBounds;
            if (!drawn.IsEmpty) area = area.With(Bounds.Around(drawn, thing.ToWorld * fromWorld));
        }
        foreach (var child in thing.Children)
            if (child.Active) area = area.With(AreaOf(child, fromWorld));
        return area;
    }
}
