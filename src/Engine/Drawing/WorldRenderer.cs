using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Draws what the cameras see. Skips what is out of view, applies clips, and fades groups as one.</summary>
internal sealed class WorldRenderer : IDisposable
{
    /// <summary>How far outlines and highlights can reach beyond an object's bounds, in world units.</summary>
    private const float Margin = 0.25f;
    private const float PictureUnitsPerScreen = 1000;

    private static readonly Predicate<Drawable> IsInFront = static drawable => drawable.EffectiveLayer == SortingLayers.Front;

    private readonly DrawingOrder order = new();
    private readonly List<Drawable> visible = [];
    private readonly SKPaint layerPaint = new();
    private readonly TextureCache textures;
    private readonly Painter painter;
    private SKCanvas canvas = null!;
    private Matrix3x2 worldToScreen;
    private Clip? clip;

    public WorldRenderer(GRContext? context)
    {
        textures = new TextureCache(context);
        painter = new Painter(textures, order.Masks);
    }

    public GRContext? Context => textures.Context;

    public DrawingOrder Order => order;

    public long TextureBytes => textures.Bytes;

    public bool HasMissingPictures => textures.HasMissingPictures;

    /// <param name="waitsForPictures">Whether to wait until every picture is ready.</param>
    public void DrawScreen(SKCanvas target, bool waitsForPictures)
    {
        textures.WaitsForPictures = waitsForPictures;
        textures.BeginFrame(Screen.Size.Y / PictureUnitsPerScreen);
        var hasChanged = order.Update();
        if (hasChanged && order.Cameras is [var first, ..]) PreparePictures(first);
        var isFirst = true;
        foreach (var camera in order.Cameras)
        {
            if (isFirst) target.Clear(camera.Background.ToSkia());
            isFirst = false;
            DrawView(target, camera, camera.View, Screen.Size, Camera.CoveringScreens.Any ? IsInFront : null);
        }
        if (isFirst) target.Clear(Camera.DefaultBackground.ToSkia());
        textures.EndFrame();
    }

    /// <summary>Draws a part of the world onto the canvas of a capture, and waits for all of its textures.</summary>
    public void DrawCapture(SKCanvas target, Camera camera, Bounds area, Vector2 sizeInPixels, bool withInterface)
    {
        var waitedForPictures = textures.WaitsForPictures;
        textures.WaitsForPictures = true;
        order.Update();
        target.Clear(camera.Background.ToSkia());
        DrawView(target, camera, area, sizeInPixels, withInterface ? null : IsInWorld);
        textures.WaitsForPictures = waitedForPictures;
    }

    /// <summary>Has the pictures of a part of the world drawn in the size that a capture needs.</summary>
    public void PrepareCapture(Bounds area, Vector2 sizeInPixels)
    {
        textures.FreeMemory();
        Prepare(area, sizeInPixels);
    }

    public void Dispose()
    {
        textures.Dispose();
        painter.Dispose();
        layerPaint.Dispose();
    }

    private void Prepare(Bounds area, Vector2 sizeInPixels)
    {
        painter.Begin(null, ToScreen(area, sizeInPixels));
        foreach (var drawable in order.Drawables)
            if (drawable.Bounds.Overlaps(area)) painter.Draw(drawable);
    }

    /// <summary>Has all pictures of a new place drawn, those in view first, so that the others are ready when the camera moves.</summary>
    private void PreparePictures(Camera camera)
    {
        Prepare(camera.View, Screen.Size);
        foreach (var drawable in order.Drawables) painter.Draw(drawable);
    }

    private void DrawView(SKCanvas target, Camera camera, Bounds view, Vector2 sizeInPixels, Predicate<Drawable>? isWanted)
    {
        canvas = target;
        worldToScreen = ToScreen(view, sizeInPixels) * target.TotalMatrix.ToMatrix();
        FindVisible(camera, new Bounds(view.Min - new Vector2(Margin), view.Max + new Vector2(Margin)), isWanted);
        painter.Begin(target, worldToScreen);
        var before = target.Save();
        for (var i = 0; i < visible.Count;) i = DrawNext(i);
        clip = null;
        target.RestoreToCount(before);
    }

    private static Matrix3x2 ToScreen(Bounds view, Vector2 sizeInPixels) =>
        Matrix3x2.CreateTranslation(-view.Min.X, -view.Max.Y)
        * Matrix3x2.CreateScale(sizeInPixels.X / view.Size.X, -sizeInPixels.Y / view.Size.Y);

    private void FindVisible(Camera camera, Bounds view, Predicate<Drawable>? isWanted)
    {
        visible.Clear();
        foreach (var drawable in order.Drawables)
            if (drawable.Bounds.Overlaps(view) && camera.Shows(drawable) && isWanted?.Invoke(drawable) != false) visible.Add(drawable);
    }

    private static bool IsInWorld(Drawable drawable)
    {
        for (var group = drawable.FindAbove<SortingGroup>(); group is not null; group = group.Object.Parent?.FindAbove<SortingGroup>())
            if (group.IsInterface) return false;
        return true;
    }

    /// <summary>Draws one item, or several that fade together. Returns the index of the next one.</summary>
    private int DrawNext(int first)
    {
        var fade = FindOutermostFade(visible[first]);
        var next = first + 1;
        if (fade is null)
        {
            DrawOne(visible[first], null);
            return next;
        }
        while (next < visible.Count && FindOutermostFade(visible[next]) == fade) next++;
        if (fade.Alpha <= 0) return next;
        if (next == first + 1) DrawOne(visible[first], fade.Outer);
        else DrawLayer(first, next, fade);
        return next;
    }

    private void DrawLayer(int first, int end, Fade fade)
    {
        var bounds = Bounds.Empty;
        for (var i = first; i < end; i++) bounds = bounds.With(visible[i].Bounds);
        SetClip(null);
        canvas.SetMatrix((SkiaExtensions.YFlip * worldToScreen).ToSkia());
        layerPaint.Color = SKColors.White.WithAlpha(Color.White.WithAlpha(fade.Alpha).ToPixel().A);
        canvas.SaveLayer(new Bounds(bounds.Min - new Vector2(Margin), bounds.Max + new Vector2(Margin)).ToSkia(), layerPaint);
        for (var i = first; i < end; i++) DrawOne(visible[i], fade);
        SetClip(null);
        canvas.Restore();
    }

    /// <param name="appliedFade">The innermost fade that is already applied, as are all above it; null if none is.</param>
    private void DrawOne(Drawable drawable, Fade? appliedFade)
    {
        var alpha = 1f;
        var isApplied = false;
        Duotone? duotone = null;
        for (var fade = drawable.Fade; fade is not null; fade = fade.Outer)
        {
            isApplied |= fade == appliedFade;
            if (!isApplied) alpha *= Math.Clamp(fade.Alpha, 0, 1);
            duotone ??= fade.Duotone;
        }
        SetClip(drawable.Clip);
        painter.Draw(drawable, alpha, duotone);
    }

    private static Fade? FindOutermostFade(Drawable drawable)
    {
        Fade? outermost = null;
        for (var fade = drawable.Fade; fade is not null; fade = fade.Outer)
            if (fade.Alpha < 1) outermost = fade;
        return outermost;
    }

    /// <summary>Clips what is drawn from now on to a rectangle and to all clips above it; null ends the clipping.</summary>
    private void SetClip(Clip? newClip)
    {
        if (newClip == clip) return;
        if (clip is not null) canvas.Restore();
        clip = newClip;
        if (clip is null) return;
        canvas.Save();
        for (var at = clip; at is not null; at = at.Outer)
        {
            canvas.SetMatrix((SkiaExtensions.YFlip * at.Object.ToWorld * worldToScreen).ToSkia());
            canvas.ClipRect(at.Area.ToSkia());
        }
    }
}
