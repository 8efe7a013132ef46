using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Diy.ToyCamera;

/// <summary>A toy camera. Taps on it show its frame, make it smaller and hide it; a tap on the frame takes a photo of the game.</summary>
public sealed class IngameScreenshot : Component
{
    [Setup] private Tappable viewFinderObject = null!;
    [Setup] private Camera screenshotCamera = null!;
    [Setup] private Vector2 screenshotTextureSize = new(848, 630);
    [Setup] private float viewResizeFactor = 0.8f;

    private Snappable? snappable;
    private Draggable? draggable;
    private Sprite viewFinderRenderer = null!;
    private Vector3 viewFinderOffset;

    public enum State { Dismissed, Normal, Zoomed }

    public State CurrentState { get; private set; }

    private SceneObject ViewFinder => viewFinderObject.Object;

    /// <summary>-1 if the camera is mirrored and its frame therefore on the other side, otherwise 1.</summary>
    private float Direction => MathF.Sign(Object.LocalScale.X) < 0 ? -1 : 1;

    private float ViewFinderScale => CurrentState == State.Zoomed ? viewResizeFactor : 1;

    protected override void OnCreated()
    {
        snappable = Get<Snappable>();
        draggable = Get<Draggable>();
        viewFinderRenderer = viewFinderObject.Get<Sprite>()!;
        viewFinderOffset = ViewFinder.LocalPosition;
        viewFinderObject.OnTapEvent += TakeScreenshot;
        snappable?.OnSnappedEvent += ReparentViewfinderObject;
        if (draggable is null) return;
        draggable.OnDroppedEvent += ReparentViewfinderObject;
        draggable.OnPickedUpEvent += ReparentViewfinderObjectToCamera;
    }

    /// <summary>Keeps the frame inside the place while a character carries the camera.</summary>
    protected override void OnLateFrame()
    {
        if (CurrentState != State.Dismissed) ViewFinder.Position = GetViewFinderPosition();
    }

    protected override void OnDestroyed()
    {
        if (!viewFinderObject.IsDestroyed)
        {
            viewFinderObject.OnTapEvent -= TakeScreenshot;
            ViewFinder.Destroy(); // its parent may be the object that carries the camera
        }
        snappable?.OnSnappedEvent -= ReparentViewfinderObject;
        if (draggable is null) return;
        draggable.OnDroppedEvent -= ReparentViewfinderObject;
        draggable.OnPickedUpEvent -= ReparentViewfinderObjectToCamera;
    }

    [Operation]
    public void OnTap()
    {
        CurrentState = CurrentState switch { State.Dismissed => State.Normal, State.Normal => State.Zoomed, _ => State.Dismissed };
        if (CurrentState == State.Dismissed) HideViewFinder();
        else
        {
            ReparentViewfinderObject();
            ViewFinder.Active = true;
        }
    }

    /// <summary>Takes a photo of what is in the frame. The print falls out of the camera.</summary>
    public void TakeScreenshot()
    {
        var area = viewFinderRenderer.Bounds;
        var showsPrivatePrint = Scenes.All<PolaroidCreator>().Exists(print => print.IsPrivate && print.Get<Box>()!.Bounds.Overlaps(area));
        CurrentState = State.Dismissed;
        HideViewFinder();
        var photo = screenshotCamera.Capture((int)screenshotTextureSize.X, (int)screenshotTextureSize.Y, area, withInterface: false);
        StartRoutine(CreatePrint(photo, showsPrivatePrint));
    }

    /// <summary>Attaches the frame to the outermost object that carries the camera, so that both move together.</summary>
    public void ReparentViewfinderObject() => PlaceViewFinder(FindOutermostCarrier());

    /// <summary>Attaches the frame to the camera while the player drags it.</summary>
    public void ReparentViewfinderObjectToCamera() => PlaceViewFinder(Object);

    private void PlaceViewFinder(SceneObject carrier)
    {
        if (CurrentState == State.Dismissed) return;
        ViewFinder.SetParent(carrier);
        viewFinderRenderer.Layer = World.DraggedHeldObjectSortingLayer;
        ViewFinder.Angle = 0;
        ViewFinder.LocalScale = new Vector3(ViewFinderScale / carrier.Scale.X, ViewFinderScale / carrier.Scale.Y, 1);
        ViewFinder.Position = GetViewFinderPosition();
        Camera.PrepareCapture((int)screenshotTextureSize.X, (int)screenshotTextureSize.Y, viewFinderRenderer.Bounds);
    }

    /// <summary>Returns the position beside the camera, or on its other side or lower down where the place ends.</summary>
    private Vector3 GetViewFinderPosition()
    {
        var offset = viewFinderOffset * new Vector3(ViewFinderScale * Direction, ViewFinderScale, ViewFinderScale);
        var position = Object.Position + offset;
        var halfSize = viewFinderRenderer.Bounds.Size / 2;
        if (position.X - halfSize.X < World.GetWorldLeftEdge || position.X + halfSize.X > World.GetWorldRightEdge)
            position.X = Object.Position.X - offset.X;
        position.Y = Math.Max(Math.Min(position.Y, World.GetTopOfTheWorld - halfSize.Y), World.GetBottomOfTheWorld + halfSize.Y);
        return position;
    }

    /// <summary>Makes the print one frame after the photo was taken, since both in one frame would cause a visible delay.</summary>
    private IEnumerator<Wait> CreatePrint(Picture photo, bool isPrivate)
    {
        SceneObject? print = null;
        try
        {
            yield return Wait.Frame;
            print = PolaroidSerializer.Instance?.CreatePolaroidPrefabInstance(photo, Object.Position);
            if (isPrivate && print is not null) PolaroidSerializer.MakePrivate(print);
        }
        finally
        {
            if (print is null) photo.Destroy();
        }
    }

    private void HideViewFinder()
    {
        ViewFinder.Active = false;
        ViewFinder.SetParent(Object);
        ViewFinder.LocalScale = Vector3.One;
    }

    private SceneObject FindOutermostCarrier()
    {
        var outermost = Object;
        for (var above = Object.Parent; above is not null; above = above.Parent)
            if (above.Get<Draggable>() is not null) outermost = above;
        return outermost;
    }
}
