using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Lets the device look for pictures in what the camera beside it sees.</summary>
public sealed class PictureSearch : Component
{
    [Setup] private Image image = null!; // shows it

    protected override void OnFrame()
    {
        if (Get<ARCamera>()!.Seen is not { } view) return;
        var shown = image.LocalBounds;
        ARAvailabilityInitializer.Service.Look(view, Matrix3x2.CreateScale(shown.Size) * Matrix3x2.CreateTranslation(shown.Min) * image.Object.ToWorld);
    }
}
