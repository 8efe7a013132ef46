using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Cuts off what a scroll view doesn't show, also while that is disabled.</summary>
internal sealed class ScrollWindow : Clip
{
    protected internal override Bounds Area => Frame.Of(Object).Area;
}
