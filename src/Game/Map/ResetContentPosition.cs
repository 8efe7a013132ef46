using Engine.Interface;
using Engine.Objects;

namespace Game.Map;

/// <summary>Brings a list back to where it began.</summary>
public sealed class ResetContentPosition : Component
{
    [Operation]
    public void ResetUIRectPosition()
    {
        var frame = Frame.Of(Object);
        frame.Position = default;
        frame.LayOut();
    }
}
