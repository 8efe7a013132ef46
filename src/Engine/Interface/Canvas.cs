using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// A sheet that holds interface nodes, 1080 units high. It stands before the camera, or in the world where its object is.
/// Disabled, it is neither drawn nor pressed, but its objects go on.
/// </summary>
public sealed class Canvas : SortingGroup, IFramed
{
    /// <summary>Units from the lower to the upper edge of the view.</summary>
    public const float Height = 1080;

    [Setup] private bool inWorld;

    /// <summary>Stays where its object is while the camera moves.</summary>
    public bool InWorld { get => inWorld; set => inWorld = value; }

    protected internal override bool IsInTreeOrder => true;

    protected internal override bool HidesAllWhenDisabled => true;

    /// <summary>Keeps all canvases before their cameras; runs before the pointer is read and before drawing.</summary>
    internal static void FollowCameras() { }

    internal bool TryStandBeforeCamera(out Vector2 size)
    {
        size = new Vector2(Height * Screen.Aspect, Height);
        return !inWorld;
    }
}
