using System.Numerics;
using Engine.Objects;
using Game.WorldModel.Formats;

namespace Game.WorldModel.Made;

/// <summary>Furniture and decoration that a player places in a scene of her own: also its size, angle and depth are kept.</summary>
public sealed class DIYStaticObject : DIYObject
{
    private Routine? following;

    public float ZPosition
    {
        get => IsGone ? 0 : Object.Position.Z;
        set => Object.Position = Object.Position with { Z = value };
    }

    /// <summary>From now on its depth follows its height.</summary>
    public override void SelectForEditing()
    {
        base.SelectForEditing();
        StopRoutine(following);
        if (Get<Base>() is { } its) following = StartRoutine(FollowHeight(its));
    }

    public override void OnDoneEditing()
    {
        base.OnDoneEditing();
        StopRoutine(following);
    }

    public override DIYObjectData Serialize()
    {
        var data = base.Serialize();
        (data.xScale, data.yScale, data.rotation, data.z) = (Object.LocalScale.X, Object.LocalScale.Y, Object.Angle, ZPosition);
        return data;
    }

    public override void Deserialize(DIYObjectData data)
    {
        ZPosition = data.z;
        Object.LocalScale = new Vector3(data.xScale, data.yScale, 0);
        Object.Angle = data.rotation;
    }

    private static IEnumerator<Wait> FollowHeight(Base its)
    {
        while (true)
        {
            yield return Wait.Frame;
            its.UpdateZIndex();
        }
    }
}
