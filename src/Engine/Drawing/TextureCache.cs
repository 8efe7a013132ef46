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
    private const int MaxUploadsPerFrame = 4;
    private const long MaxBytesPerFrame = 8 << 20; // a driver may need a millisecond for every two megabytes

    /// <summary>Textures are finer than the screen, so that they stay sharp when they are turned or moved by half a pixel.</summary>
    private const float Oversampling = 1.5f;
    private const float StepBetweenSizes = 5 / 3f;
    private const float MaxSideLength = 4096;

    /// <summary>How long a frame waits for pictures that have no texture at all. Those that take longer appear in a later frame.</summary>
    private static readonly TimeSpan PictureTimeout = TimeSpan.FromMilliseconds(10);

    /// <summary>How long all frames together wait for the pictures of a new screen.</summary>
    private static readonly TimeSpan ScreenTimeout = TimeSpan.FromSeconds(0.5);

    private readonly List<TextureSet> sets = [];
    private readonly List<(TextureSet Set, Task Work, long Bytes)> pending = [];
    private long pendingBytes;
    private long frame;
    private long frameStart;

    public GRContext? Context => context;

    public long Bytes { get; set; }

    /// <summary>Whether to wait for every picture, however long it takes, as screenshots need it.</summary>
    public bool WaitsForPictures { get; set; }

    /// <summary>Whether pictures are missing in the last frame because they are still being drawn.</summary>
    public bool HasMissingPictures { get; private set; }

    /// <summary>The number of pixels per picture unit on the screen without any zoom.</summary>
    public float DefaultPixelsPerUnit { get; private set; } = 1;

    public void BeginFrame(float defaultPixelsPerUnit)
    {
        frame++;
        frameStart = Stopwatch.GetTimestamp();
        HasMissingPictures = false;
        DefaultPixelsPerUnit = defaultPixelsPerUnit;
    }

    /// <summary>Uploads textures that were prepared for later, and removes old ones if they take up too much memory.</summary>
    public void EndFrame()
    {
        var uploads = 0;
        var uploaded = 0L;
        for (var i = pending.Count - 1; i >= 0 && uploads < MaxUploadsPerFrame && uploaded < MaxBytesPerFrame; i--)
        {
            var (set, work, bytes) = pending[i];
            if (!work.IsCompleted) continue;
            if (TryAddTexture(set))
            {
                uploads++;
                uploaded += bytes;
            }
            pendingBytes -= bytes;
            pending.RemoveAt(i);
        }
        RemoveUnused(Renderer.TextureLimit);
    }

    /// <summary>Removes the textures that weren't drawn for longest, until there is enough memory for another place.</summary>
    public void FreeMemory() => RemoveUnused(Renderer.TextureLimit / 4 * 3);

    /// <summary>Returns the texture with which to draw a picture, or null while there is none.</summary>
    /// <param name="pixelsPerUnit">The size of a picture unit on the screen.</param>
    public Texture? Find(ITextureSource source, float pixelsPerUnit)
    {
        var neededDensity = pixelsPerUnit * Oversampling;
        var set = source.Textures;
        var texture = set.FindSuitable(neededDensity) ?? Make(source, set, neededDensity);
        texture?.LastFrame = frame;
        HasMissingPictures |= texture is null && set.PendingTexture is not { IsCompleted: true, Result: null };
        return texture;
    }

    /// <summary>Has a texture drawn in advance, as long as there is memory for it.</summary>
    public void Prepare(ITextureSource source, float pixelsPerUnit)
    {
        var neededDensity = pixelsPerUnit * Oversampling;
        if (source.IsDrawnAtOnce || source.IsDrawnOnDemand || Bytes + pendingBytes >= Renderer.TextureLimit) return;
        if (source.Textures.FindSuitable(neededDensity) is null) Start(source, source.Textures, neededDensity);
    }

    public void Dispose()
    {
        // Work in progress may still read from a folder that is about to be deleted.
        foreach (var (_, work, _) in pending) work.Wait();
        foreach (var set in sets)
        {
            set.Clear();
            set.Owner = null;
        }
        sets.Clear();
        pending.Clear();
        pendingBytes = 0;
    }

    private bool HasTime => WaitsForPictures || FindRemainingTime() > TimeSpan.Zero;

    private Texture? Make(ITextureSource source, TextureSet set, float neededDensity)
    {
        Start(source, set, neededDensity);
        if (source.IsDrawnAtOnce || (IsWorthWaitingFor(set, neededDensity) && HasTime && WaitUntilReady(set.PendingTexture!)))
            TryAddTexture(set);
        return set.FindNearest(neededDensity);
    }

    /// <summary>Whether there is no texture yet, or only one that is too coarse for a frame that waits for every picture.</summary>
    private bool IsWorthWaitingFor(TextureSet set, float neededDensity) =>
        set.FindNearest(neededDensity) is not { } present || (WaitsForPictures && present.Density < neededDensity);

    private bool WaitUntilReady(Task<Texture?> work)
    {
        if (WaitsForPictures)
        {
            work.Wait();
            return true;
        }
        return work.Wait(FindRemainingTime());
    }

    /// <summary>Returns how long this frame may still wait for pictures.</summary>
    private TimeSpan FindRemainingTime()
    {
        var forFrame = PictureTimeout - Stopwatch.GetElapsedTime(frameStart);
        var forScreen = ScreenTimeout - Stopwatch.GetElapsedTime(Renderer.ScreenStart);
        var longer = forFrame > forScreen ? forFrame : forScreen;
        return longer > TimeSpan.Zero ? longer : TimeSpan.Zero;
    }

    private void Start(ITextureSource source, TextureSet set, float neededDensity)
    {
        if (set.Owner != this)
        {
            set.Owner = this;
            sets.Add(set);
        }
        if (set.PendingTexture is not null) return;
        var (density, maxScale) = ChooseDensity(source, neededDensity);
        if (source.IsDrawnAtOnce)
        {
            set.PendingTexture = Task.FromResult(Rasterize(source, density, maxScale));
            return;
        }
        set.PendingTexture = Task.Run(() => Rasterize(source, density, maxScale));
        var bytes = GetImageInfo(source, density).BytesSize64;
        pending.Add((set, set.PendingTexture, bytes));
        pendingBytes += bytes;
    }

    /// <summary>
    /// Chooses one of a few fixed sizes, so that a picture that grows slowly is only drawn again now and then.
    /// Pictures that are too large to upload in one frame get no more pixels than the screen shows.
    /// </summary>
    private (float Density, float MaxScale) ChooseDensity(ITextureSource source, float neededDensity)
    {
        var usualDensity = DefaultPixelsPerUnit * Oversampling;
        var steps = MathF.Round(MathF.Log(neededDensity / usualDensity, StepBetweenSizes));
        var density = usualDensity * MathF.Pow(StepBetweenSizes, steps);
        var finest = MathF.Min(source.MaxDensity, MaxSideLength / MathF.Max(source.Extent.X, source.Extent.Y));
        if (density >= finest) return (finest, float.PositiveInfinity);
        var coarser = density / StepBetweenSizes;
        return GetImageInfo(source, density).BytesSize64 > MaxBytesPerFrame && neededDensity <= coarser * Oversampling
            ? (coarser, Oversampling)
            : (density, Texture.MaxScale);
    }

    /// <summary>Returns the size of the texture in pixels, with a border of one pixel on each side.</summary>
    private static SKImageInfo GetImageInfo(ITextureSource source, float density)
    {
        var size = source.Extent * density;
        return new SKImageInfo((int)MathF.Ceiling(size.X) + 2, (int)MathF.Ceiling(size.Y) + 2, SKColorType.Rgba8888, SKAlphaType.Premul);
    }

    /// <summary>Draws a texture. Returns null if that fails, which is logged once and not tried again.</summary>
    private static Texture? Rasterize(ITextureSource source, float density, float maxScale)
    {
        try
        {
            using var surface = SKSurface.Create(GetImageInfo(source, density));
            surface.Canvas.Translate(1, 1);
            surface.Canvas.Scale(density);
            source.Paint(surface.Canvas);
            return new Texture(surface.Snapshot(), density, maxScale);
        }
        catch (Exception failure)
        {
            Log.Failure($"{source}", failure);
            return null;
        }
    }

    /// <summary>
    /// Adds a finished texture to its set, and moves it to the graphics card if there is one. Returns false if the texture isn't finished
    /// or couldn't be drawn.
    /// </summary>
    private bool TryAddTexture(TextureSet set)
    {
        if (set.PendingTexture is not { IsCompleted: true, Result: { } texture }) return false;
        set.PendingTexture = null;
        texture.LastFrame = frame;
        if (context is not null && texture.Image.ToTextureImage(context, false) is { } uploaded)
        {
            texture.Image.Dispose();
            texture.Image = uploaded;
        }
        set.Add(texture);
        return true;
    }

    private void RemoveUnused(long limit)
    {
        if (Bytes <= limit) return;
        for (var age = FramesToKeep * 16; age >= FramesToKeep && Bytes > limit; age /= 2)
        {
            foreach (var set in sets) set.RemoveOlderThan(frame - age);
        }
        foreach (var set in sets)
            if (set is { IsEmpty: true, PendingTexture: null }) set.Owner = null;
        sets.RemoveAll(static set => set.Owner is null);
    }
}
