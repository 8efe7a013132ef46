using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Formats;

namespace Game.WorldModel.DiyObjects;

/// <summary>Furniture or decoration that a player has placed in a self-made scene. Its size, angle and depth are saved as well.</summary>
public sealed class DIYStaticObject : DIYObject
{
    private const float StepFromWall = 0.6f;

    /// <summary>Where the piece belongs, and is put when it is new.</summary>
    [Setup] private Stance stance;

    private Routine? followRoutine;
    private SortingGroup? frontGroup;
    private string? defaultLayer; // layer outside the editor of a piece that has a sorting group itself, such as a bed

    /// <summary>Standing on the floor, lying flat on it, or hanging on the wall or from the ceiling.</summary>
    public enum Stance { Stands, Lies, Hangs }

    public float ZPosition
    {
        get => IsDestroyed ? 0 : Object.Position.Z;
        set => Object.Position = Object.Position with { Z = value };
    }

    /// <summary>
    /// Measures a piece that was scaled or turned, and moves its centre into the scene.
    /// Raises furniture if its lower edge is below the scene, where nothing could be put on it.
    /// </summary>
    public void MoveIntoScene()
    {
        Get<Base>()?.Measure();
        if (Object.FindBelow<Collider>()?.RestBounds is not { } bounds) return;
        var isSticker = Type == DiyObjectType.StaticBG;
        var offset = World.Clamp(bounds.Center) - bounds.Center;
        if (!isSticker && Get<Collider>() is not null) offset.Y = MathF.Max(offset.Y, World.MinBounds.Y - bounds.Min.Y);
        if (offset == default) return;
        ItemsOnFurniture.Change(Object, () => Object.Position += new Vector3(offset, 0));
        if (isSticker) return; // the player has chosen its depth
        foreach (var pieceBase in Object.AllBelow<Base>())
            if (pieceBase.Object == Object || pieceBase.IsAutoSortingZIndex) pieceBase.UpdateZIndex(); // depths below the scene are wrong
    }

    /// <summary>
    /// Puts a piece that stands or lies onto the floor below it, in front of all furniture there. Lowers a hanging one into view.
    /// </summary>
    public void StandOnFloor()
    {
        if (Object.FindBelow<Collider>()?.RestBounds is not { } bounds) return;
        if (stance == Stance.Hangs)
        {
            Object.Position -= new Vector3(0, MathF.Max(0, bounds.Max.Y - World.MaxBounds.Y), 0);
            return;
        }
        var floor = Space.Ray(Object.Position.Flat(), -Vector2.UnitY, float.PositiveInfinity, World.FloorLayerMask);
        if (floor.Collider is null) return;
        // Drawn furniture has its origin at the lower edge, photographed furniture in the middle.
        var foot = MathF.Max(0, Object.Position.Y - bounds.Min.Y);
        var height = floor.Point.Y - StepFromWall - (stance == Stance.Lies ? bounds.Size.Y : 0);
        var position = new Vector2(Object.Position.X, MathF.Max(height, World.MinBounds.Y));
        if (stance == Stance.Stands && Get<Box>() is { } box && LandingPlaceFinder.MoveInFrontOfFurniture(box, ref position))
            position.Y += Configuration.Instance?.baseDestinationOffset ?? 0;
        Object.Position = Object.Position with { Y = position.Y + foot };
    }

    /// <summary>Draws the piece in front of everything else. As soon as it is moved, its depth follows its height.</summary>
    public override void SelectForEditing()
    {
        base.SelectForEditing();
        IsInGame = false;
        StopRoutine(followRoutine);
        if (Type == DiyObjectType.StaticBG || Get<Base>() is not { } pieceBase) return;
        pieceBase.TurnOffZIndexAutoSort();
        if (Get<SortingGroup>() is { } ownGroup)
        {
            defaultLayer ??= ownGroup.Layer;
            ownGroup.Layer = World.ForegroundSortingLayer;
        }
        else frontGroup = Object.Add<SortingGroup>(static group => group.Layer = World.ForegroundSortingLayer);
        followRoutine = StartRoutine(FollowHeight(pieceBase));
    }

    public override void OnDoneEditing()
    {
        base.OnDoneEditing();
        StopRoutine(followRoutine);
        if (Type != DiyObjectType.StaticBG) Get<Base>()?.TurnOnZIndexAutoSort();
        // The group is removed only after this frame is drawn. Until then, characters on the piece would be behind it.
        frontGroup?.Enabled = false;
        frontGroup?.Destroy();
        if (defaultLayer is not null) Get<SortingGroup>()?.Layer = defaultLayer;
        frontGroup = null;
        defaultLayer = null;
    }

    public override DIYObjectData Serialize()
    {
        var data = base.Serialize();
        data.xScale = Object.LocalScale.X;
        data.yScale = Object.LocalScale.Y;
        data.rotation = Object.Angle;
        data.z = ZPosition;
        return data;
    }

    /// <summary>Restores depth, size and angle. The piece counts as placed by a player from now on, so these are saved again.</summary>
    public override void Deserialize(DIYObjectData data)
    {
        IsInGame = false;
        ZPosition = data.z;
        if (Type == DiyObjectType.StaticBG) Get<Base>()?.TurnOffZIndexAutoSort(); // the player has chosen the order of stickers
        ItemsOnFurniture.Change(Object, () =>
        {
            if (DIYSerializer.IsScale(data.xScale) && DIYSerializer.IsScale(data.yScale))
                Object.LocalScale = new Vector3(data.xScale, data.yScale, 0);
            Object.Angle = data.rotation;
        });
    }

    private static IEnumerator<Wait> FollowHeight(Base pieceBase)
    {
        for (var height = pieceBase.TargetPosition.Y; ; height = pieceBase.TargetPosition.Y)
        {
            yield return Wait.Frame;
            if (pieceBase.TargetPosition.Y != height) pieceBase.UpdateZIndex();
        }
    }
}
