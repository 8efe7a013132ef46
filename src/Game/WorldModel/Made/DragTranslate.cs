using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel.Made;

/// <summary>Lets one finger move a thing that is chosen in the scene editor.</summary>
public sealed class DragTranslate : Component
{
    /// <summary>A finger that only taps is never quite still.</summary>
    public const float Tremble = 0.1f;

    private Vector2? start; // until it is more than a tap
    private Vector2? grip; // from the finger to the thing
    private bool isHeld;

    /// <summary>The finger carries it just now.</summary>
    public bool IsMoving => isHeld && grip is not null;

    /// <summary>Where the finger is in the world.</summary>
    public Vector2 Finger { get; private set; }

    protected override void OnFrame()
    {
        if (Get<TouchSelectable>() is not { IsSelected: true } || Camera.Main is not { } camera || !Pointer.IsDown)
        {
            (isHeld, grip) = (false, null);
            return;
        }
        var finger = Finger = camera.ScreenToWorld(Pointer.Position);
        if (Pointer.WentDown) (isHeld, start) = (!Selection.IsAnythingSelected && IsTouched(finger), finger);
        // Two fingers size and turn it. The one that stays takes hold of it anew.
        if (!isHeld || Pointer.Touches.Count > 1) grip = null;
        else if (grip is { } way) MoveTo(finger + way);
        else if (start is not { } first || Vector2.Distance(first, finger) > Tremble) (grip, start) = (Object.Position.Flat() - (start ?? finger), null);
    }

    /// <summary>The finger that is down now has it, if there is one, though it was pressed elsewhere.</summary>
    public void TakeHold()
    {
        if (!Pointer.IsDown || Camera.Main is not { } camera) return;
        MoveTo(camera.ScreenToWorld(Pointer.Position) - Middle);
        (isHeld, start, grip) = (true, null, -Middle);
    }

    /// <summary>Puts it somewhere, with its middle always within the scene, and the feet of furniture as well.</summary>
    public void MoveTo(Vector2 place)
    {
        var toMiddle = Middle;
        Object.Position = new Vector3(World.Clamp(place + toMiddle) - toMiddle, Object.Position.Z);
        Get<DIYStaticObject>()?.RiseIntoPicture();
    }

    /// <summary>Seen from its foot.</summary>
    private Vector2 Middle => (Object.FindBelow<Collider>()?.Center ?? Object.Position.Flat()) - Object.Position.Flat();

    private bool IsTouched(Vector2 finger) => Object.AllBelow<Collider>().Exists(collider => collider.Contains(finger));
}
