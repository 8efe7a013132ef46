using Engine.Drawing;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>The screen on which one part of the body is cut out by its mask, and from its background if there is a slider.</summary>
public sealed class MaskWithBGRemoverMasker : ObjectSpriteMasker
{
    private PixelBuffer? mask;

    /// <param name="sprite">Opaque where the photo is removed.</param>
    public void SetMask(Picture sprite) => mask = new PixelBuffer(sprite);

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
