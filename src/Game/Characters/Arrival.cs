using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Screens;
using Game.WorldModel;

namespace Game.Characters;

/// <summary>
/// Puts something new near the middle of the view. Behind a bed whoever made or called it would look for it in vain.
/// People come down to the floor: on the kitchen counter their heads would be behind the page from which they were called.
/// </summary>
internal static class Arrival
{
    private const int MostTries = 10;
    private const float Aside = 0.19f; // of the view's width
    private const float Shoulders = 1.4f; // as far apart two people are seen whole

    /// <summary>The middle of the view. On a tablet the catalogue reaches across it, and what falls there couldn't be seen.</summary>
    public static Vector2 MiddleBesideCatalogue =>
        Camera.Main is not { } camera ? default : camera.Object.Position.Flat() - new Vector2(AspectRatioHandler.isIpadAspectRatio ? Aside * camera.View.Size.X : 0, 0);

    /// <param name="thing">Awake, and about to fall.</param>
    /// <param name="findPlace">Names another place each time.</param>
    public static void Put(SceneObject thing, Func<Vector3> findPlace)
    {
        var isSomebody = thing.Get<Character>() is not null;
        Vector3? beforeOthers = null;
        for (var tries = 0; tries < MostTries; tries++)
        {
            thing.Position = findPlace();
            if (FallsOutOfSight(thing, isSomebody)) continue;
            if (!isSomebody || !HidesSomebody(thing))
            {
                beforeOthers = null;
                break;
            }
            beforeOthers ??= thing.Position;
        }
        if (beforeOthers is { } place) thing.Position = place;
        if (isSomebody) thing.Get<Draggable>()?.FallToFloorNext();
    }

    private static bool HidesSomebody(SceneObject newcomer) =>
        CharacterList.AllCharacters.Any(other => !other.IsGone && other.Object != newcomer && other.Object.IsActive && MathF.Abs(other.Object.Position.X - newcomer.Position.X) < Shoulders);

    private static bool FallsOutOfSight(SceneObject thing, bool onlyFloors) =>
        thing.Get<Draggable>() is { } draggable && thing.Get<Base>() is { } its && thing.Get<Box>() is { } box && LandingPlace.Below(draggable, its, box, onlyFloors).IsOutOfSight(box);
}
