using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>An object that clips move: away from the place where it rests, which stays with whoever put it there.</summary>
/// <param name="above">The next part that it hangs on, whatever lies between.</param>
internal class Part(SceneObject thing, Part? above)
{
    private const float WidestSwing = 40;
    private const float Damping = 0.3f;
    private const int StepsPerFrame = 4;
    private const float HardlyMoves = 0.01f;
    private const float Jump = 60; // units a second; nothing moves so fast, so it was put there

    private Fade? fade;
    private Picture? shownPicture;
    private float swing;
    private float swingSpeed;
    private float? lastX;
    private Vector2? lastPlace;

    /// <summary>What all clips together say at the moment.</summary>
    public Posture Posture = Posture.AtRest;

    public SceneObject Object => thing;

    /// <summary>On the interface: what clips show in place of its own picture.</summary>
    public Picture? Picture { get; set; }

    /// <summary>How often it swings in a second, when it trails behind.</summary>
    public float SwingRate { get; set; } = 1.5f;

    /// <summary>Whether it still swings out, after whatever moved it.</summary>
    public bool IsSwinging => swing != 0 || swingSpeed != 0;

    /// <summary>How far clips have turned it together with everything above.</summary>
    public float Turned { get; protected set; }

    /// <summary>Its own place, without any clip.</summary>
    protected Vector2 Rest => new(thing.LocalPosition.X, thing.LocalPosition.Y);

    protected float TurnedAbove => above?.Turned ?? 0;

    /// <summary>How it stands when it is upright.</summary>
    protected virtual float Tilt => 0;

    /// <summary>Puts the object where the clips want it.</summary>
    /// <param name="goal">Where parts go that are on their way.</param>
    /// <param name="seconds">Since the last time.</param>
    public void Place(SceneObject? goal, float seconds)
    {
        var at = Posture[Channel.Move];
        if (Posture[Channel.Shift] is var shift && shift != default) at += shift * Area.Size;
        if (Posture[Channel.Go].X is not 0 and var share && goal.Alive() is not null) at += share * (FromParent(goal!.ToWorld.Translation) - Rest);
        at += Lag(seconds);
        var turn = Posture[Channel.Turn].X + Swing(at, seconds);
        turn += (Tilt - TurnedAbove - turn) * Posture[Channel.Upright].X;
        Stand(at, turn, Posture[Channel.Scale]);
        Blend(Posture[Channel.Alpha].X);
        if (Picture == shownPicture) return;
        shownPicture = Picture;
        thing.Get<Image>()?.Instead = Picture;
    }

    /// <summary>Forgets how it swung, so that it hangs still at once.</summary>
    public void StopSwinging() => (swing, swingSpeed, lastX, lastPlace) = (0, 0, null, null);

    /// <summary>Gives the object its motion.</summary>
    /// <param name="move">From where it rests.</param>
    protected virtual void Stand(Vector2 move, float turn, Vector2 scale)
    {
        Turned = TurnedAbove + turn;
        var motion = Places.Matrix(default, turn, new Vector3(scale, 1));
        var fixedPoint = FixedPoint;
        motion.Translation = move + fixedPoint - Vector2.Transform(fixedPoint, motion);
        thing.Motion = motion;
    }

    protected Vector2 FromParent(Vector2 world) => thing.Parent is { } parent ? Vector2.Transform(world, parent.FromWorld) : world;

    /// <summary>What widths and heights are measured by, in the object's own coordinates.</summary>
    private Bounds Area => thing.Frame?.Area ?? (thing.Get<Drawable>()?.LocalBounds is { IsEmpty: false } picture ? picture : default);

    /// <summary>The point to turn and stretch about, from the object's own: a thing stands on the lower edge of its picture, a piece of the interface hangs on its middle.</summary>
    private Vector2 FixedPoint
    {
        get
        {
            var about = Posture[Channel.About];
            if (about == default && thing.Frame is null) return default;
            var area = Area;
            var origin = thing.Frame is null ? new Vector2(area.Center.X, area.Min.Y) : area.Center;
            return Vector2.TransformNormal(origin + about * area.Size, Places.Matrix(default, thing.LocalAngle, thing.LocalScale));
        }
    }

    /// <summary>How far it stays behind the point that it hangs on, when that moves.</summary>
    private Vector2 Lag(float seconds)
    {
        if (seconds == 0) return default;
        var parent = thing.Parent;
        var place = parent is null ? Rest : Vector2.Transform(Rest, parent.ToWorld);
        var velocity = (place - (lastPlace ?? place)) / seconds;
        lastPlace = place;
        if (Posture[Channel.Lag].X is 0 || velocity.Length() > Jump) return default;
        var back = -Posture[Channel.Lag].X * velocity;
        return parent is null ? back : Vector2.TransformNormal(back, parent.FromWorld);
    }

    /// <summary>A spring: what hangs lags behind the point that it hangs on, and swings out.</summary>
    private float Swing(Vector2 move, float seconds)
    {
        if (seconds == 0) return swing;
        var toWorld = thing.Parent?.ToWorld ?? Matrix3x2.Identity;
        var x = Vector2.Transform(Rest + move, toWorld).X;
        var speed = (x - (lastX ?? x)) / seconds;
        lastX = x;
        var amount = Posture[Channel.Trail].X;
        if (amount == 0 && MathF.Abs(swing) + MathF.Abs(swingSpeed) < HardlyMoves) return swing = swingSpeed = 0;

        if (toWorld.GetDeterminant() < 0) speed = -speed; // seen in a mirror, it lags to the other side
        var goal = WidestSwing * MathF.Tanh(amount * speed / WidestSwing);
        var wave = 2 * MathF.PI * SwingRate;
        var step = seconds / StepsPerFrame;
        for (var i = 0; i < StepsPerFrame; i++)
        {
            swingSpeed += ((goal - swing) * wave * wave - swingSpeed * 2 * wave * Damping) * step;
            swing += swingSpeed * step;
        }
        return swing;
    }

    private void Blend(float alpha)
    {
        if (fade is null && alpha == 1) return;
        fade ??= thing.Get<ClipFade>() ?? thing.Add<ClipFade>();
        fade.Alpha = alpha;
    }
}
