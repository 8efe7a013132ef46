using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Replaces a missing or damaged picture by a pale card with a flower, so that the player isn't disturbed.</summary>
internal static class Placeholder
{
    private const float Side = 100;
    private static readonly SKColor Card = SKColor.Parse("#EFE6F2"), Petals = SKColor.Parse("#D9C8E4"), Center = SKColor.Parse("#FFF1C9");

    /// <summary>Logs that a picture is missing, and returns the placeholder.</summary>
    public static VectorPicture Create(string name)
    {
        Log.Warning($"Picture {name} is missing or damaged; a placeholder is shown instead");
        using var recorder = new SKPictureRecorder();
        Draw(recorder.BeginRecording(SKRect.Create(Side, Side)));
        using var flower = recorder.EndRecording();
        using var shapes = flower.Serialize();
        return new VectorPicture(new SKSize(Side, Side), null, SKRect.Create(Side, Side), SKColor.Empty, shapes.ToArray());
    }

    private static void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Card };
        canvas.DrawRoundRect(4, 4, Side - 8, Side - 8, 22, 22, paint);
        paint.Color = Petals;
        for (var petal = 0; petal < 6; petal++)
        {
            var (sin, cos) = MathF.SinCos(petal * MathF.PI / 3);
            canvas.DrawCircle(Side / 2 + sin * 17, Side / 2 - cos * 17, 11, paint);
        }
        paint.Color = Center;
        canvas.DrawCircle(Side / 2, Side / 2, 11, paint);
    }
}
