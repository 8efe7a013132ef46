using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Formats;

namespace Game.WorldModel.Made;

/// <summary>Furniture and decoration that a player places in a scene of her own: also its size, angle and depth are kept.</summary>
public sealed class DIYStaticObject : DIYObject
{
    private const float StepFromWall = 0.6f;

    /// <summary>Where it belongs, and begins when it is new.</summary>
    [Setup] private Stance stance;

    private Routine? following;
    private SortingGroup? front;
    private string? usualLayer; // of a piece that is a group by itself, such as a bed

    /// <summary>On the floor, flat on the floor, or on the wall and under the ceiling.</summary>
    public enum Stance { Stands, Lies, Hangs }

    public float ZPosition
    {
        get => IsGone ? 0 : Object.Position.Z;
        set => Object.Position = Object.Position with { Z = value };
    }

    /// <summary>Its feet stay in the picture: nothing could be put on what has sunk below it. Stickers may peep in from wherever they like.</summary>
    public void RiseIntoPicture()
    {
        if (Type == DiyObjectType.StaticBG || Get<Collider>()?.RestBounds.Min.Y is not { } foot || foot >= World.MinBounds.Y) return;
        var passengers = new Passengers(Object);
        Object.Position += new Vector3(0, World.MinBounds.Y - foot, 0);
        passengers.ComeAlong();
        foreach (var its in Object.AllBelow<Base>())
            if (its.Object == Object || its.IsAutoSortingZIndex) its.UpdateZIndex(); // below the picture there is no depth
    }

    /// <summary>Comes down to the floor below, if it belongs there, before all furniture that stands in that place.</summary>
    public void StandOnFloor()
    {
        if (stance == Stance.Hangs || Get<Base>() is not { } its) return;
        var floor = Space.Ray(Object.Position.Flat(), -Vector2.UnitY, float.PositiveInfinity, World.FloorLayerMask);
        var height = its.GetTopEdgeCoordinate - its.GetBottomEdgeCoordinate;
        var foot = MathF.Max(0, Object.Position.Y - (Get<Collider>()?.RestBounds.Min.Y ?? Object.Position.Y)); // drawings stand on their place, photos lie around it
        if (floor.Collider is null) return;
        var place = new Vector2(Object.Position.X, floor.Point.Y - StepFromWall - (stance == Stance.Lies ? height : 0));
        if (stance == Stance.Stands && Get<Box>() is { } box && LandingPlace.StepBeforeAll(box, ref place)) place.Y += Configuration.Instance?.baseDestinationOffset ?? 0;
        Object.Position = Object.Position with { Y = place.Y + foot };
    }

    /// <summary>It comes to the front, where everybody sees it, and as soon as it is moved its depth follows its height.</summary>
    public override void SelectForEditing()
    {
        base.SelectForEditing();
        IsInGame = false;
        StopRoutine(following);
        if (Type == DiyObjectType.StaticBG || Get<Base>() is not { } its) return;
        its.TurnOffZIndexAutoSort();
        if (Get<SortingGroup>() is { } own) (usualLayer, own.Layer) = (usualLayer ?? own.Layer, World.ForegroundSortingLayer);
        else front = Object.Add<SortingGroup>(static group => group.Layer = World.ForegroundSortingLayer);
        following = StartRoutine(FollowHeight(its));
    }

    public override void OnDoneEditing()
    {
        base.OnDoneEditing();
        StopRoutine(following);
        Get<Base>()?.TurnOnZIndexAutoSort();
        front?.Destroy();
        if (usualLayer is not null) Get<SortingGroup>()?.Layer = usualLayer;
        (front, usualLayer) = (null, null);
    }

    public override DIYObjectData Serialize()
    {
        var data = base.Serialize();
        (data.xScale, data.yScale, data.rotation, data.z) = (Object.LocalScale.X, Object.LocalScale.Y, Object.Angle, ZPosition);
        return data;
    }

    /// <summary>A player has placed it, so from now on it is saved with its size and angle.</summary>
    public override void Deserialize(DIYObjectData data)
    {
        IsInGame = false;
        ZPosition = data.z;
        var passengers = new Passengers(Object);
        if (DIYSerializer.IsScale(data.xScale) && DIYSerializer.IsScale(data.yScale)) Object.LocalScale = new Vector3(data.xScale, data.yScale, 0);
        Object.Angle = data.rotation;
        passengers.ComeAlong();
    }

    private static IEnumerator<Wait> FollowHeight(Base its)
    {
        for (var height = its.TargetPosition.Y; ; height = its.TargetPosition.Y)
        {
            yield return Wait.Frame;
            if (its.TargetPosition.Y != height) its.UpdateZIndex();
        }
    }
}
