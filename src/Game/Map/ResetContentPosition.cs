using Engine.Interface;
using Engine.Objects;

namespace Game.Map;

/// <summary>Scrolls a list back to its beginning.</summary>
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
