using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>Puts something new near the middle of the view. Behind a bed whoever made or called it would look for it in vain.</summary>
internal static class Arrival
{
    private const int MostTries = 10;

    /// <param name="thing">Awake, and about to fall.</param>
    /// <param name="findPlace">Names another place each time.</param>
    public static void Put(SceneObject thing, Func<Vector3> findPlace)
    {
        var tries = 0;
        do thing.Position = findPlace();
        while (++tries < MostTries && FallsOutOfSight(thing));
    }

    private static bool FallsOutOfSight(SceneObject thing) =>
        thing.Get<Draggable>() is { } draggable && thing.Get<Base>() is { } its && thing.Get<Box>() is { } box && LandingPlace.Below(draggable, its, box, onlyFloors: false).IsOutOfSight(box);
}
