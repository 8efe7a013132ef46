using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>An object that clips move, relative to the position that other code gives it.</summary>
/// <param name="above">The nearest animated part above it in the tree, or null.</param>
internal class AnimatedPart(SceneObject thing, AnimatedPart? above)
{
    private const float MaxSwing = 40; // degrees
    private const float Damping = 0.3f;
    private const int StepsPerFrame = 4;
    private const float MinSwing = 0.01f;
    private const float MaxSpeed = 60; // units a second; a faster part was moved to another place at once and must not lag behind

    private Fade? fade;
    private Picture? shownPicture;
    private float swing;
    private float swingSpeed;
    private float? lastX;
    private Vector2? lastPosition;

    /// <summary>The combined values of all clips at the moment.</summary>
    public ChannelValues Values = ChannelValues.Neutral;

    public SceneObject Object => thing;

    /// <summary>The picture that clips show instead of the object's own; only for images on the interface.</summary>
    public Picture? Picture { get; set; }

    /// <summary>The number of swings per second when the part trails behind.</summary>
    public float SwingRate { get; set; } = 1.5f;

    /// <summary>Whether the part still swings after a movement.</summary>
    public bool IsSwinging => swing != 0 || swingSpeed != 0;

    /// <summary>The angle by which clips have turned the part, together with all parts above it.</summary>
    public float TotalAngle { get; protected set; }

    /// <summary>The part's own position, without any clip.</summary>
    protected Vector2 LocalRestPosition => new(thing.LocalPosition.X, thing.LocalPosition.Y);

    protected float ParentAngle => above?.TotalAngle ?? 0;

    /// <summary>The angle to which the channel <see cref="Channel.Upright"/> turns the part.</summary>
    protected virtual float Tilt => 0;

    /// <summary>Moves the object to where the clips want it.</summary>
    /// <param name="goal">The object towards which parts move in the channel <see cref="Channel.Go"/>.</param>
    /// <param name="seconds">The time since the last call.</param>
    public void Place(SceneObject? goal, float seconds)
    {
        var offset = Values[Channel.Move];
        if (Values[Channel.Shift] is var shift && shift != default) offset += shift * Area.Size;
        if (Values[Channel.Go].X is not 0 and var share && goal.Alive() is not null)
            offset += share * (FromParent(goal!.ToWorld.Translation) - LocalRestPosition);
        offset += Lag(seconds);
        var turn = Values[Channel.Turn].X + Swing(offset, seconds);
        turn += (Tilt - ParentAngle - turn) * Values[Channel.Upright].X;
        ApplyMotion(offset, turn, Values[Channel.Scale]);
        ApplyAlpha(Values[Channel.Alpha].X);
        if (Picture == shownPicture) return;
        shownPicture = Picture;
        thing.Get<Image>()?.Replacement = Picture;
    }

    /// <summary>Resets the swing, so that the part hangs still immediately.</summary>
    public void StopSwinging()
    {
        swing = 0;
        swingSpeed = 0;
        lastX = null;
        lastPosition = null;
    }

    /// <summary>Applies the movement to the object.</summary>
    /// <param name="move">The offset from its own position.</param>
    protected virtual void ApplyMotion(Vector2 move, float turn, Vector2 scale)
    {
        TotalAngle = ParentAngle + turn;
        var motion = Transforms.Matrix(default, turn, new Vector3(scale, 1));
        var fixedPoint = TransformOrigin;
        motion.Translation = move + fixedPoint - Vector2.Transform(fixedPoint, motion);
        thing.Motion = motion;
    }

    protected Vector2 FromParent(Vector2 world) => thing.Parent is { } parent ? Vector2.Transform(world, parent.FromWorld) : world;

    /// <summary>The rectangle whose width and height serve as units for shifts, in the object's own coordinates.</summary>
    private Bounds Area => thing.Frame?.Area ?? (thing.Get<Drawable>()?.LocalBounds is { IsEmpty: false } picture ? picture : default);

    /// <summary>
    /// The point about which the object turns and scales, relative to its own position. Clips give it from the middle of the picture's
    /// lower edge, or from the centre of an interface frame.
    /// </summary>
    private Vector2 TransformOrigin
    {
        get
        {
            var about = Values[Channel.About];
            if (about == default && thing.Frame is null) return default;
            var area = Area;
            var origin = thing.Frame is null ? new Vector2(area.Center.X, area.Min.Y) : area.Center;
            return Vector2.TransformNormal(origin + about * area.Size, Transforms.Matrix(default, thing.LocalAngle, thing.LocalScale));
        }
    }

    /// <summary>Returns how far the part stays behind while the point to which it is attached moves.</summary>
    private Vector2 Lag(float seconds)
    {
        if (seconds == 0) return default;
        var parent = thing.Parent;
        var position = parent is null ? LocalRestPosition : Vector2.Transform(LocalRestPosition, parent.ToWorld);
        var velocity = (position - (lastPosition ?? position)) / seconds;
        lastPosition = position;
        if (Values[Channel.Lag].X is 0 || velocity.Length() > MaxSpeed) return default;
        var back = -Values[Channel.Lag].X * velocity;
        return parent is null ? back : Vector2.TransformNormal(back, parent.FromWorld);
    }

    /// <summary>Returns the angle at which the part trails behind the point to which it is attached, and then swings out.</summary>
    private float Swing(Vector2 move, float seconds)
    {
        if (seconds == 0) return swing;
        var toWorld = thing.Parent?.ToWorld ?? Matrix3x2.Identity;
        var x = Vector2.Transform(LocalRestPosition + move, toWorld).X;
        var speed = (x - (lastX ?? x)) / seconds;
        lastX = x;
        var amount = Values[Channel.Trail].X;
        if (amount == 0 && MathF.Abs(swing) + MathF.Abs(swingSpeed) < MinSwing) return swing = swingSpeed = 0;

        if (toWorld.GetDeterminant() < 0) speed = -speed; // in a mirrored object, it trails to the other side
        var goal = MaxSwing * MathF.Tanh(amount * speed / MaxSwing);
        var angularFrequency = 2 * MathF.PI * SwingRate;
        var step = seconds / StepsPerFrame;
        for (var i = 0; i < StepsPerFrame; i++)
        {
            swingSpeed += ((goal - swing) * angularFrequency * angularFrequency - swingSpeed * 2 * angularFrequency * Damping) * step;
            swing += swingSpeed * step;
        }
        return swing;
    }

    private void ApplyAlpha(float alpha)
    {
        if (fade is null && alpha == 1) return;
        fade ??= thing.Get<AnimatedFade>() ?? thing.Add<AnimatedFade>();
        fade.Alpha = alpha;
    }
}
