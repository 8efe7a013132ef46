using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Lets the device look for pictures in what the camera beside it sees.</summary>
public sealed class PictureSearch : Component
{
    [Setup] private Image image = null!; // shows it
    [Setup] private SceneObject advice = null!; // for whoever can be seen

    protected override void OnFrame()
    {
        var seen = Get<ARCamera>()!.Seen;
        advice.Active = seen is not null;
        if (seen is not { } view) return;
        var shown = image.LocalBounds;
        ARAvailabilityInitializer.Service.Look(view, Matrix3x2.CreateScale(shown.Size) * Matrix3x2.CreateTranslation(shown.Min) * image.Object.ToWorld);
    }
}
