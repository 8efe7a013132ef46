using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Cuts off what lies outside the window of a scroll view, even while the scroll view is disabled.</summary>
internal sealed class ScrollClip : Clip
{
    protected internal override Bounds Area => Frame.Of(Object).Area;
}
