using System.Diagnostics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// Draws pictures into textures of the size that the screen needs, on worker threads, and keeps them as long as they are seen.
/// A picture that gets much larger or smaller on the screen is drawn again, and shows its old texture meanwhile.
/// </summary>
internal sealed class TextureCache(GRContext? context) : IDisposable
{
    private const long FramesToKeep = 60;
    private const int UploadsPerFrame = 4;
    private const long BytesPerFrame = 8 << 20; // a driver may need a millisecond for every two megabytes

    /// <summary>Textures are finer than the screen, so that they stay sharp when they are turned or moved by half a pixel.</summary>
    private const float Oversampling = 1.5f;
    private const float StepBetweenSizes = 5 / 3f;
    private const float LongestSide = 4096;

    /// <summary>How long a frame waits for pictures of which it has no texture at all. Later ones appear in a later frame.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(10);

    private readonly List<TextureSet> sets = [];
    private readonly List<(TextureSet Set, Task Work, long Bytes)> working = [];
    private long bytesToCome;
    private long frame;
    private long frameStart;

    public GRContext? Context => context;

    public long Bytes { get; set; }

    /// <summary>Whether to wait for every picture, however long it takes, as screenshots need it.</summary>
    public bool IsPatient { get; set; }

    /// <summary>Whether pictures are missing in the last frame because they are still being drawn.</summary>
    public bool LacksPictures { get; private set; }

    /// <summary>The number of pixels per picture unit on the screen without any zoom.</summary>
    public float UsualPixelsPerUnit { get; private set; } = 1;

    public void BeginFrame(float usualPixelsPerUnit)
    {
        frame++;
        frameStart = Stopwatch.GetTimestamp();
        LacksPictures = false;
        UsualPixelsPerUnit = usualPixelsPerUnit;
    }

    /// <summary>Uploads textures that were prepared for later, and removes old ones if they take up too much memory.</summary>
    public void EndFrame()
    {
        var (uploads, uploaded) = (0, 0L);
        for (var i = working.Count - 1; i >= 0 && uploads < UploadsPerFrame && uploaded < BytesPerFrame; i--)
        {
            var (set, work, bytes) = working[i];
            if (!work.IsCompleted) continue;
            if (TakeIn(set)) (uploads, uploaded) = (uploads + 1, uploaded + bytes);
            bytesToCome -= bytes;
            working.RemoveAt(i);
        }
        DropTheOldest(Renderer.TextureLimit);
    }

    /// <summary>Removes the textures that weren't seen for longest, to make room for as many as another place needs.</summary>
    public void MakeRoom() => DropTheOldest(Renderer.TextureLimit / 4 * 3);

    /// <summary>Returns the texture with which to draw a picture, or null while there is none.</summary>
    /// <param name="pixelsPerUnit">The size of a picture unit on the screen.</param>
    public Texture? Find(IArt art, float pixelsPerUnit)
    {
        var wish = pixelsPerUnit * Oversampling;
        var set = art.Textures;
        var texture = set.Suiting(wish) ?? Make(art, set, wish);
        texture?.LastFrame = frame;
        LacksPictures |= texture is null && set.Work is not { IsCompleted: true, Result: null };
        return texture;
    }

    /// <summary>Has a texture drawn in advance, as long as there is memory for it.</summary>
    public void Prepare(IArt art, float pixelsPerUnit)
    {
        var wish = pixelsPerUnit * Oversampling;
        if (!art.IsQuick && !art.IsOneOfMany && art.Textures.Suiting(wish) is null && Bytes + bytesToCome < Renderer.TextureLimit)
            Start(art, art.Textures, wish);
    }

    public void Dispose()
    {
        // Work in progress may still read from a folder that is about to be deleted.
        foreach (var (_, work, _) in working) work.Wait();
        foreach (var set in sets)
        {
            set.Clear();
            set.Owner = null;
        }
        sets.Clear();
        working.Clear();
        bytesToCome = 0;
    }

    private bool HasTime => IsPatient || Stopwatch.GetElapsedTime(frameStart) < Patience;

    private Texture? Make(IArt art, TextureSet set, float wish)
    {
        Start(art, set, wish);
        if (art.IsQuick || (IsWorthWaitingFor(set, wish) && HasTime && IsReadyInTime(set.Work!))) TakeIn(set);
        return set.Nearest(wish);
    }

    /// <summary>Whether there is no texture yet, or only one that is too coarse for a frame that waits for every picture.</summary>
    private bool IsWorthWaitingFor(TextureSet set, float wish) =>
        set.Nearest(wish) is not { } present || (IsPatient && present.Density < wish);

    private bool IsReadyInTime(Task<Texture?> work)
    {
        if (!IsPatient) return work.Wait(Patience - Stopwatch.GetElapsedTime(frameStart) is { Ticks: > 0 } rest ? rest : TimeSpan.Zero);
        work.Wait();
        return true;
    }

    private void Start(IArt art, TextureSet set, float wish)
    {
        if (set.Owner != this)
        {
            set.Owner = this;
            sets.Add(set);
        }
        if (set.Work is not null) return;
        var (density, reach) = ChooseDensity(art, wish);
        if (art.IsQuick)
        {
            set.Work = Task.FromResult(Rasterize(art, density, reach));
            return;
        }
        set.Work = Task.Run(() => Rasterize(art, density, reach));
        var bytes = DotsFor(art, density).BytesSize64;
        working.Add((set, set.Work, bytes));
        bytesToCome += bytes;
    }

    /// <summary>
    /// Chooses one of a few fixed sizes, so that a picture that grows slowly is only drawn again now and then.
    /// Pictures that are too large to upload in one frame get no more pixels than the screen shows.
    /// </summary>
    private (float Density, float Reach) ChooseDensity(IArt art, float wish)
    {
        var usualDensity = UsualPixelsPerUnit * Oversampling;
        var steps = MathF.Round(MathF.Log(wish / usualDensity, StepBetweenSizes));
        var density = usualDensity * MathF.Pow(StepBetweenSizes, steps);
        var finest = MathF.Min(art.FinestDensity, LongestSide / MathF.Max(art.Extent.X, art.Extent.Y));
        if (density >= finest) return (finest, float.PositiveInfinity);
        var coarser = density / StepBetweenSizes;
        return DotsFor(art, density).BytesSize64 > BytesPerFrame && wish <= coarser * Oversampling
            ? (coarser, Oversampling)
            : (density, Texture.Largest);
    }

    /// <summary>Returns the size of the texture in pixels, with a border of one pixel on each side.</summary>
    private static SKImageInfo DotsFor(IArt art, float density)
    {
        var size = art.Extent * density;
        return new SKImageInfo((int)MathF.Ceiling(size.X) + 2, (int)MathF.Ceiling(size.Y) + 2, SKColorType.Rgba8888, SKAlphaType.Premul);
    }

    /// <summary>Draws a texture. Returns null if that fails, which is logged once and not tried again.</summary>
    private static Texture? Rasterize(IArt art, float density, float reach)
    {
        try
        {
            using var surface = SKSurface.Create(DotsFor(art, density));
            surface.Canvas.Translate(1, 1);
            surface.Canvas.Scale(density);
            art.Paint(surface.Canvas);
            return new Texture(surface.Snapshot(), density, reach);
        }
        catch (Exception failure)
        {
            Log.Failure($"{art}", failure);
            return null;
        }
    }

    /// <summary>Adds a finished texture to its set, and moves it to the graphics card if there is one.</summary>
    private bool TakeIn(TextureSet set)
    {
        if (set.Work is not { IsCompleted: true, Result: { } texture }) return false;
        set.Work = null;
        texture.LastFrame = frame;
        if (context is not null && texture.Image.ToTextureImage(context, false) is { } uploaded)
        {
            texture.Image.Dispose();
            texture.Image = uploaded;
        }
        set.Add(texture);
        return true;
    }

    private void DropTheOldest(long limit)
    {
        if (Bytes <= limit) return;
        for (var age = FramesToKeep * 16; age >= FramesToKeep && Bytes > limit; age /= 2)
        {
            foreach (var set in sets) set.DropOlderThan(frame - age);
        }
        foreach (var set in sets)
            if (set is { IsEmpty: true, Work: null }) set.Owner = null;
        sets.RemoveAll(static set => set.Owner is null);
    }
}
