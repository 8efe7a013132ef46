using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Hides the part of a character that is under water. Long clothes would be visible below the ripples.</summary>
public sealed class Waterline : Clip
{
    private const float Reach = 100;

    /// <summary>How far the water's surface is above the position of the parent, which animations don't move.</summary>
    internal float Height { get; set; }

    protected override Bounds Area
    {
        get
        {
            var surface = Object.Parent!.Position.Flat() + new Vector2(0, Height);
            return new Bounds(new Vector2(-Reach, Vector2.Transform(surface, Object.FromWorld).Y), new Vector2(Reach));
        }
    }
}
