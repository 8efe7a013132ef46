using System.Numerics;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel.DiyObjects;

/// <summary>Lets two fingers turn the object that is selected in the scene editor about its centre.</summary>
public sealed class TwistRotate : Component
{
    protected override void OnFrame()
    {
        if (Pointer.Twist != 0 && Get<TouchSelectable>() is { IsSelected: true }) Rotate(Pointer.Twist);
    }

    /// <param name="degrees">Anticlockwise.</param>
    public void Rotate(float degrees)
    {
        var center = Center;
        Object.Angle += degrees;
        Object.Position += new Vector3(center - Center, 0);
    }

    private Vector2 Center => Object.FindBelow<Collider>()?.Center ?? Object.Position.Flat();
}
