using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Platform;

/// <summary>
/// Finds objects for walks, and checks what a walk expects. Each check returns null if the expectation is met, or else the reason.
/// </summary>
internal sealed class WalkAssertions(IGame game)
{
    private const float PositionTolerance = 0.02f;

    /// <summary>
    /// Returns the active object of a name, or null. The name may be a path such as Table/Cup, which can skip levels,
    /// and end with a number, such as Apple[2].
    /// </summary>
    public static SceneObject? Find(string name)
    {
        var (path, number) = Split(name);
        return GetAllObjects().Where(thing => thing.IsActive && Matches(thing, path))
            .OrderBy(thing => thing.Id).ElementAtOrDefault(number - 1);
    }

    public static SceneObject Get(string name) => Find(name) ?? throw new WalkException(WhyMissing(name));

    /// <summary>Returns the centre of the area where an object can be touched, or else seen, in pixels from the lower left.</summary>
    public static Vector2 GetPixel(SceneObject thing)
    {
        var center = GetArea(thing).Center;
        if (ListsAround(thing).Find(list => list.Get<Clip>()?.Shows(center) == false) is { } list)
            throw new WalkException($"{list.Path} has to be scrolled to it");
        return GetPixel(center);
    }

    /// <summary>Returns the pixel at which the mouse wheel scrolls a list.</summary>
    public static Vector2 PixelUnder(ScrollView list)
    {
        var pixel = GetPixel(list.Object);
        return HitTest.FindNode(pixel) is { } top && !top.IsBelow(list.Object)
            ? throw new WalkException($"{top.Path} covers {list.Path}")
            : pixel;
    }

    /// <summary>Returns the lists that contain an object, the outermost first.</summary>
    public static List<ScrollView> ListsAround(SceneObject thing)
    {
        var lists = new List<ScrollView>();
        for (var list = thing.Parent?.FindAbove<ScrollView>(); list is not null; list = list.Object.Parent?.FindAbove<ScrollView>())
            lists.Insert(0, list);
        return lists;
    }

    public static Vector2 GetPixel(Vector2 point)
    {
        if (Camera.Main is not { } camera) throw new WalkException("no camera shows the world");
        if (!camera.View.Contains(point))
        {
            throw new WalkException(
                $"{Format(point)} is out of sight: the view goes from {Format(camera.View.Min)} to {Format(camera.View.Max)}");
        }
        return camera.WorldToScreen(point);
    }

    /// <summary>Checks that the scene is the active one.</summary>
    public static string? WhyNotIn(string scene) => Scenes.Active.Name == scene ? null : $"the scene is {Scenes.Active}";

    /// <summary>Checks that at least a part of the object is drawn within the view.</summary>
    public static string? WhyInvisible(string name)
    {
        if (Find(name) is not { } thing) return WhyMissing(name);
        if (Camera.Main is not { } camera) return "no camera shows the world";
        var drawn = thing.AllBelow<Drawable>()
            .FindAll(drawable => drawable.IsActiveAndEnabled && drawable.Alpha > 0 && !drawable.LocalBounds.IsEmpty);
        if (drawn.Count == 0) return $"nothing of it is drawn; it is at {GetPosition(thing)}";
        return drawn.Exists(drawable => drawable.Bounds.Overlaps(camera.View)) ? null
            : $"it is out of sight at {GetPosition(thing)}: the view goes from {Format(camera.View.Min)} to {Format(camera.View.Max)}";
    }

    /// <summary>Checks that no active object has the name.</summary>
    public static string? WhyStillThere(string name) => Find(name) is { } thing ? $"it is still there, at {GetPosition(thing)}" : null;

    /// <summary>Checks that the object is at a position.</summary>
    public static string? WhyNotAt(string name, Vector2 position)
    {
        if (Find(name) is not { } thing) return WhyMissing(name);
        return Vector2.Distance(thing.Position.Flat(), position) <= PositionTolerance ? null : $"it is at {GetPosition(thing)}";
    }

    /// <summary>Checks that an object is held by another one, or by a part of that.</summary>
    public string? WhyNotOn(string name, string holderName)
    {
        if (Find(name) is not { } thing) return WhyMissing(name);
        if (Find(holderName) is not { } wanted) return WhyMissing(holderName);
        var holder = game.HolderOf(thing);
        return holder is not null && holder.IsBelow(wanted)
            ? null
            : $"{(holder is null ? "nothing" : holder.Path)} holds it; it is at {GetPosition(thing)}";
    }

    private static string WhyMissing(string name)
    {
        var (path, _) = Split(name);
        var known = GetAllObjects().Where(thing => Matches(thing, path)).ToList();
        var active = known.Count(thing => thing.IsActive);
        if (active > 0) return $"there is no {name}, only {active} of that name";
        if (known.Count > 0) return $"{name} is hidden: {FindInactiveAncestor(known[0]).Path} is switched off";
        var similar = GetAllObjects().Where(thing => thing.IsActive).Select(thing => thing.Name).Distinct()
            .Where(other => IsSimilar(other, path[^1])).Take(5).ToList();
        return $"there is no {name} in {Scenes.Active}{(similar.Count > 0 ? $", but {string.Join(", ", similar)}" : "")}";
    }

    private static Bounds GetArea(SceneObject thing)
    {
        // A button in the world has a frame as well, but its collider counts.
        if (thing.Frame is { } frame && thing.FindAbove<Canvas>() is not null) return Bounds.Around(frame.Area, thing.ToWorld);
        if (thing.FindBelow<Collider>() is { } collider) return collider.Bounds;
        if (thing.FindBelow<Drawable>() is { LocalBounds.IsEmpty: false } drawn) return drawn.Bounds;
        return new Bounds(thing.Position.Flat(), thing.Position.Flat());
    }

    private static (string[] Path, int Number) Split(string name)
    {
        var bracket = name.EndsWith(']') ? name.LastIndexOf('[') : -1;
        return bracket > 0 && int.TryParse(name.AsSpan(bracket + 1, name.Length - bracket - 2), out var number) && number > 0
            ? (name[..bracket].Split('/'), number)
            : (name.Split('/'), 1);
    }

    private static bool Matches(SceneObject thing, string[] path)
    {
        if (thing.Name != path[^1]) return false;
        var at = thing;
        for (var i = path.Length - 2; i >= 0; i--)
        {
            do at = at.Parent;
            while (at is not null && at.Name != path[i]);
            if (at is null) return false;
        }
        return true;
    }

    private static bool IsSimilar(string name, string wanted) =>
        name.Length > 0
            && (name.Contains(wanted, StringComparison.OrdinalIgnoreCase) || wanted.Contains(name, StringComparison.OrdinalIgnoreCase));

    private static SceneObject FindInactiveAncestor(SceneObject thing)
    {
        while (thing is { Active: true, Parent: { } parent }) thing = parent;
        return thing;
    }

    private static IEnumerable<SceneObject> GetAllObjects() => Scenes.Live.SelectMany(scene => scene.Roots).SelectMany(WithDescendants);

    private static IEnumerable<SceneObject> WithDescendants(SceneObject thing) => thing.Children.SelectMany(WithDescendants).Prepend(thing);

    private static string GetPosition(SceneObject thing) => Format(thing.Position.Flat());

    private static string Format(Vector2 point) => string.Create(CultureInfo.InvariantCulture, $"{point.X:0.##} {point.Y:0.##}");
}
