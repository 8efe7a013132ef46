using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Searches the picture of the <see cref="ARCamera"/> beside it for tracked pictures.</summary>
public sealed class PictureSearch : Component
{
    [Setup] private Image image = null!; // shows the camera's picture
    [Setup] private SceneObject advice = null!; // shown while the camera is running

    protected override void OnFrame()
    {
        var picture = Get<ARCamera>()!.CurrentPicture;
        advice.Active = picture is not null;
        if (picture is not { } view) return;
        var bounds = image.LocalBounds;
        ARAvailabilityInitializer.Service.SearchPictures(
            view, Matrix3x2.CreateScale(bounds.Size) * Matrix3x2.CreateTranslation(bounds.Min) * image.Object.ToWorld);
    }
}
