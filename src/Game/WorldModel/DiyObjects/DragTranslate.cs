using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel.DiyObjects;

/// <summary>Lets one finger move the object that is selected in the scene editor.</summary>
public sealed class DragTranslate : Component
{
    /// <summary>How far a finger may move during a tap, in world units.</summary>
    public const float TapTolerance = 0.1f;

    private Vector2? start; // where the finger went down, until it has moved further than a tap
    private Vector2? fingerToObject; // from the finger to the object's position; null while the object isn't moved
    private bool isHeld;

    /// <summary>Whether the finger is moving the object.</summary>
    public bool IsMoving => isHeld && fingerToObject is not null;

    /// <summary>Position of the finger in the world.</summary>
    public Vector2 Finger { get; private set; }

    protected override void OnFrame()
    {
        if (Get<TouchSelectable>() is not { IsSelected: true } || Camera.Main is not { } camera || !Pointer.IsDown)
        {
            isHeld = false;
            fingerToObject = null;
            return;
        }
        var finger = Finger = camera.ScreenToWorld(Pointer.Position);
        if (Pointer.WentDown)
        {
            isHeld = !Selection.IsAnythingSelected && IsTouched(finger);
            start = finger;
        }
        if (isHeld) Pointer.KeepFollowing();
        // Two fingers scale and turn the object. When only one is left, it grabs the object anew.
        if (!isHeld || Pointer.Touches.Count > 1) fingerToObject = null;
        else if (fingerToObject is { } offset) MoveTo(finger + offset);
        else if (start is not { } startPosition || Vector2.Distance(startPosition, finger) > TapTolerance)
        {
            fingerToObject = Object.Position.Flat() - (start ?? finger);
            start = null;
        }
    }

    /// <summary>Lets a finger move the object that is already down and was pressed elsewhere. Does nothing if no finger is down.</summary>
    public void GrabWithFinger()
    {
        if (!Pointer.IsDown || Camera.Main is not { } camera) return;
        MoveTo(camera.ScreenToWorld(Pointer.Position) - CenterOffset);
        isHeld = true;
        start = null;
        fingerToObject = -CenterOffset;
    }

    /// <summary>Moves the object. Its centre always stays inside the scene, and so do the feet of furniture.</summary>
    public void MoveTo(Vector2 position)
    {
        var centerOffset = CenterOffset;
        Object.Position = new Vector3(World.Clamp(position + centerOffset) - centerOffset, Object.Position.Z);
        Get<DIYStaticObject>()?.MoveIntoScene();
    }

    /// <summary>The object's centre, relative to its position.</summary>
    private Vector2 CenterOffset => (Object.FindBelow<Collider>()?.Center ?? Object.Position.Flat()) - Object.Position.Flat();

    private bool IsTouched(Vector2 finger) => Object.AllBelow<Collider>().Exists(collider => collider.Contains(finger));
}
