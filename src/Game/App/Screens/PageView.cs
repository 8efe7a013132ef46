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

    /// <summary>The camera's size at which a page fits into the window.</summary>
    public float FittedSize => MathF.Max(defaultSize, pageWidth / 2 / Screen.Aspect);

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

    /// <summary>Shows a whole page. Call it after the camera has zoomed, since the window may have been resized meanwhile.</summary>
    public void Fit()
    {
        fittedAspect = Screen.Aspect;
        camera.Size = FittedSize;
    }
}
