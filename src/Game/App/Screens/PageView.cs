using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Enlarges the view on narrow screens, so that a page of the map fits into it.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public sealed class PageView : Component
{
    [Setup] private float pageWidth = 17.8f;

    private Camera camera = null!;
    private float defaultSize;
    private float fittedAspect;

    protected override void OnCreated()
    {
        camera = Get<Camera>()!;
        defaultSize = camera.Size;
        Fit();
    }

    protected override void OnFrame()
    {
        if (Screen.Aspect != fittedAspect) Fit();
    }

    private void Fit()
    {
        fittedAspect = Screen.Aspect;
        camera.Size = MathF.Max(defaultSize, pageWidth / 2 / fittedAspect);
    }
}
