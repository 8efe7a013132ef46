using Engine.Drawing;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>The screen on which one part of the body is cut out, which is photographed through a window of its shape. Without a slider for the backdrop, only the window cuts.</summary>
public sealed class MaskWithBGRemoverMasker : ObjectSpriteMasker
{
    private PixelSheet? mask;

    /// <param name="sprite">What is opaque in it goes.</param>
    public void SetMask(Picture sprite) => mask = new PixelSheet(sprite);

    protected override void ContinueProcessing()
    {
        Brighten();
        if (mask is not null)
        {
            ImageProcessor.FitIntoSquare(WorkingCopy!, mask.Width);
            ImageProcessor.Mask(WorkingCopy!, mask, cropToMask: false);
        }
        ImageProcessor.AutoCrop(WorkingCopy!);
        ShowWorkingCopy();
    }
}
