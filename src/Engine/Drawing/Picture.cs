using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Objects;
using Engine.Vision;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// A picture: a drawing from content that is sharp at any size, pixels that the game has created or read, a photo that stays on the disk,
/// or several pictures combined.
/// </summary>
public sealed class Picture : Asset, IDestroyable, ITextureSource
{
    public const float UnitsPerWorldUnit = 100;

    private const long MaxPixels = 150_000_000;
    private const int JpegQuality = 75;

    /// <summary>
    /// The player waits while a photo is encoded. These options need a sixth of the usual time, and a quarter more space.
    /// </summary>
    private static readonly SKPngEncoderOptions QuickPng = new(SKPngEncoderFilterFlags.Sub, zLibLevel: 1);

    private readonly Lazy<VectorPicture>? drawing;
    private readonly Func<byte[]>? readFile; // reads the encoded pixels whenever the picture is painted
    private readonly IReadOnlyList<PicturePart> parts = [];
    private readonly TextureSet textures = new();
    private SKImage? image;
    private Vector2 size; // in pixels for an image, in picture units for combined pictures; unused for a drawing
    private Tile? tile, rowTile;

    private Picture(Func<VectorPicture> open) => drawing = new Lazy<VectorPicture>(open);

    private Picture(Vector2 size, Func<byte[]> file) => (this.size, readFile) = (size, file);

    private Picture(Vector2 size, IReadOnlyList<PicturePart> parts) => (this.size, this.parts) = (size, parts);

    private Picture(SKImage image, float pixelsPerUnit)
    {
        this.image = image;
        size = GetSize(image);
        PixelsPerUnit = pixelsPerUnit;
    }

    /// <summary>The width and height in picture units, 100 of which make a world unit.</summary>
    public Vector2 Size =>
        IsPixelImage ? size * (UnitsPerWorldUnit / PixelsPerUnit)
        : drawing is null ? size
        : new Vector2(drawing.Value.Size.Width, drawing.Value.Size.Height);

    /// <summary>The box around the visible part, in picture units. Drawings may have empty edges.</summary>
    internal SKRect VisibleArea => drawing?.Value.VisibleArea ?? new SKRect(0, 0, Size.X, Size.Y);

    /// <summary>The colour of a drawing that is only a filled rectangle; null for all others.</summary>
    internal Color? SolidColor =>
        drawing?.Value.SolidColor is { Alpha: > 0 } color ? new Pixel(color.Red, color.Green, color.Blue, color.Alpha).ToColor() : null;

    /// <summary>
    /// The point that lies on the object's position, in picture units from the top left: the centre of a picture that consists of pixels,
    /// or the middle of the lower edge of any other picture.
    /// </summary>
    public Vector2 Pivot => Size * (IsPixelImage ? new Vector2(0.5f) : new Vector2(0.5f, 1));

    /// <summary>The edges of a stretchable picture; null for all others.</summary>
    public NineSlice? Slices => drawing?.Value.Slices;

    /// <summary>The pixels per world unit of a picture that consists of pixels. It determines the picture's size in the world.</summary>
    public float PixelsPerUnit
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            if (IsPixelImage) ReleaseTextures();
        }
    } = UnitsPerWorldUnit;

    /// <summary>The width in pixels; of a drawing, in picture units.</summary>
    public int Width => (int)MathF.Ceiling(IsPixelImage ? size.X : Size.X);

    /// <summary>The height in pixels; of a drawing, in picture units.</summary>
    public int Height => (int)MathF.Ceiling(IsPixelImage ? size.Y : Size.Y);

    public bool IsDestroyed { get; private set; }

    internal ITextureSource AsTile => tile ??= new Tile(this, isInOnlyRow: false);

    internal ITextureSource AsSingleRowTile => rowTile ??= new Tile(this, isInOnlyRow: true);

    TextureSet ITextureSource.Textures => textures;

    Vector2 ITextureSource.Extent => Size;

    float ITextureSource.MaxDensity => IsPixelImage ? PixelsPerUnit / UnitsPerWorldUnit : float.PositiveInfinity;

    /// <summary>Whether it has pixels in memory, which could be changed or destroyed while a worker thread draws them.</summary>
    bool ITextureSource.IsDrawnAtOnce => HasPixelsInMemory;

    bool ITextureSource.IsDrawnOnDemand => readFile is not null || parts.Any(static part => part.Picture.readFile is not null);

    private bool IsPixelImage => image is not null || readFile is not null;

    private bool HasPixelsInMemory => image is not null || parts.Any(static part => part.Picture.HasPixelsInMemory);

    /// <summary>Returns a drawing of a pack. A missing one is replaced by a placeholder.</summary>
    public static Picture FromPack(PicturePack pack, string name) => new(() => pack.Find(name) ?? Placeholder.Create(name)) { Key = name };

    /// <summary>Combines pictures into one, the first at the bottom. Worker threads draw its textures, like those of a drawing.</summary>
    public static Picture FromParts(Vector2 size, IReadOnlyList<PicturePart> parts) => new(size, parts);

    /// <summary>Creates a picture from pixels, row by row from the lower left.</summary>
    public static Picture FromPixels(int width, int height, ReadOnlySpan<Pixel> pixels, float pixelsPerUnit = UnitsPerWorldUnit) =>
        new(ToImage(width, height, pixels), pixelsPerUnit);

    /// <summary>Creates a photo that stays on the disk, so that only those that are seen take up memory.</summary>
    /// <param name="read">Returns the content of its file. Can be called from any thread at any time.</param>
    public static Picture FromDisk(int width, int height, Func<byte[]> read) => new(new Vector2(width, height), read);

    /// <summary>
    /// Reads an image file, such as PNG, JPEG or WebP. Returns null if it is of another kind, damaged or too large.
    /// Can be called from any thread.
    /// </summary>
    /// <param name="maxSideLength">In pixels. Larger images are scaled down.</param>
    public static Picture? FromFile(ReadOnlySpan<byte> bytes, float pixelsPerUnit = UnitsPerWorldUnit, int maxSideLength = int.MaxValue) =>
        ReadImage(bytes) is { } image ? new Picture(Shrink(image, maxSideLength), pixelsPerUnit) : null;

    /// <summary>Returns the size of an image file, even if its pixels are damaged. Null if the size is unknown or too large.</summary>
    public static (int Width, int Height)? ReadSize(ReadOnlySpan<byte> bytes)
    {
        using var file = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(file);
        return codec is null || (long)codec.Info.Width * codec.Info.Height > MaxPixels ? null : (codec.Info.Width, codec.Info.Height);
    }

    /// <summary>Gives a picture that the game has created a name by which it can be found. Drawings from content keep theirs.</summary>
    public Picture WithName(string key)
    {
        if (drawing is not null) throw new InvalidOperationException($"{this} can't be renamed, because its name comes from content");
        Key = key;
        return this;
    }

    /// <summary>Returns all pixels, row by row from the lower left.</summary>
    public unsafe Pixel[] ReadPixels()
    {
        using var drawn = image is null ? Rasterize() : null;
        var pixels = new Pixel[Width * Height];
        fixed (Pixel* start = pixels) (image ?? drawn)!.ReadPixels(GetImageInfo(Width, Height), (nint)start, Width * sizeof(Pixel), 0, 0);
        FlipRows(pixels, Width);
        return pixels;
    }

    /// <summary>Copies the pixels' brightness into another image, scaled to its size. A webcam's picture takes 0.5 ms.</summary>
    public unsafe void ReadBrightness(GreyscaleImage target)
    {
        if (image is not { ColorType: SKColorType.Rgba8888 or SKColorType.Bgra8888 })
        {
            var copy = FromPixels(Width, Height, ReadPixels());
            copy.ReadBrightness(target);
            copy.Destroy();
            return;
        }
        using var pixels = image.PeekPixels();
        for (var y = 0; y < target.Height; y++)
        {
            var row = (Pixel*)(pixels.GetPixels() + (2 * y + 1) * image.Height / (2 * target.Height) * pixels.RowBytes);
            for (var x = 0; x < target.Width; x++)
                target.Pixels[y * target.Width + x] = row[(2 * x + 1) * image.Width / (2 * target.Width)].Brightness;
        }
    }

    /// <summary>Replaces all pixels and the size. Everything that shows the picture is updated.</summary>
    public void SetPixels(int width, int height, ReadOnlySpan<Pixel> pixels) => SetImage(ToImage(width, height, pixels));

    /// <summary>Replaces all pixels by an image, which the picture then owns.</summary>
    internal void SetImage(SKImage newImage)
    {
        if (image is null) throw new InvalidOperationException($"{this} is a drawing and can't be changed");
        var old = image;
        image = newImage;
        size = GetSize(newImage);
        ReleaseTextures();
        old?.Dispose();
    }

    /// <summary>Returns the picture as a PNG file. Can be called from any thread.</summary>
    public byte[] EncodePng() => Encode(static pixels => pixels.Encode(QuickPng));

    /// <summary>Returns the picture as a JPEG file, which is much smaller for photos but has no transparency.</summary>
    public byte[] EncodeJpeg() => Encode(static pixels => pixels.Encode(SKEncodedImageFormat.Jpeg, JpegQuality));

    /// <summary>Frees the memory of a picture that the game has created. Whatever still shows it becomes invisible.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        ReleaseTextures();
        image?.Dispose();
    }

    void ITextureSource.Paint(SKCanvas canvas)
    {
        // If a photo can't be read, its existing textures stay.
        using var photo = readFile is null ? null : ReadImage(readFile()) ?? throw new IOException("The photo can't be read");
        if ((image ?? photo) is { } pixels)
        {
            canvas.Scale(UnitsPerWorldUnit / PixelsPerUnit);
            canvas.DrawImage(pixels, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            return;
        }
        using var shapes = drawing?.Value.Open();
        if (shapes is not null) canvas.DrawPicture(shapes);
        foreach (var part in parts) Paint(part, canvas);
    }

    internal static Picture FromImage(SKImage image) => new(image, UnitsPerWorldUnit);

    private static void Paint(PicturePart part, SKCanvas canvas)
    {
        if (part.Picture.IsDestroyed) return;
        using var tintPaint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(part.Tint.ToSkia(), SKBlendMode.Modulate) };
        var before = canvas.Save();
        canvas.Translate(part.Offset.X, part.Offset.Y);
        if (part.Tint != Color.White) canvas.SaveLayer(tintPaint);
        ((ITextureSource)part.Picture).Paint(canvas);
        canvas.RestoreToCount(before);
    }

    private static SKImage? ReadImage(ReadOnlySpan<byte> bytes)
    {
        using var file = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(file);
        if (codec is null || (long)codec.Info.Width * codec.Info.Height > MaxPixels) return null;
        return codec.Info.IsOpaque ? ReadPhoto(file) : ReadTransparent(codec);
    }

    /// <summary>Reads an opaque image, turned upright by the orientation that the camera has stored.</summary>
    private static SKImage? ReadPhoto(SKData file) => SKImage.FromEncodedData(file)?.MoveToMemory();

    private static SKImage Shrink(SKImage image, int maxSideLength)
    {
        var factor = (float)maxSideLength / Math.Max(image.Width, image.Height);
        if (factor >= 1) return image;
        using var whole = image;
        using var smaller = new SKBitmap(GetImageInfo(Math.Max(1, (int)(image.Width * factor)), Math.Max(1, (int)(image.Height * factor))));
        image.ScalePixels(smaller.PeekPixels(), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        smaller.SetImmutable();
        return SKImage.FromBitmap(smaller);
    }

    /// <summary>Reads an image with transparency, and keeps the colours of transparent pixels.</summary>
    private static SKImage? ReadTransparent(SKCodec codec)
    {
        using var pixels = SKBitmap.Decode(codec, GetImageInfo(codec.Info.Width, codec.Info.Height));
        return pixels is null ? null : SKImage.FromBitmap(pixels);
    }

    private static Vector2 GetSize(SKImage image) => new(image.Width, image.Height);

    private void ReleaseTextures()
    {
        textures.Clear();
        tile?.Textures.Clear();
        rowTile?.Textures.Clear();
    }

    private SKImage Rasterize()
    {
        if (readFile is not null && ReadImage(readFile()) is { } photo) return photo; // keeps the colours of transparent pixels
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        if (readFile is null) ((ITextureSource)this).Paint(surface.Canvas);
        return surface.Snapshot();
    }

    private byte[] Encode(Func<SKPixmap, SKData?> encode)
    {
        using var drawn = image is null ? Rasterize() : null;
        using var pixels = (image ?? drawn)!.PeekPixels();
        using var file = encode(pixels)!;
        return file.ToArray();
    }

    private static SKImageInfo GetImageInfo(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    private static SKImage ToImage(int width, int height, ReadOnlySpan<Pixel> pixels)
    {
        if (pixels.Length != width * height)
            throw new ArgumentException($"{width} x {height} pixels are needed, but there are {pixels.Length}", nameof(pixels));
        using var bitmap = new SKBitmap(GetImageInfo(width, height));
        var target = MemoryMarshal.Cast<byte, Pixel>(bitmap.GetPixelSpan());
        // Skia's rows begin at the top, the game's at the bottom.
        for (var row = 0; row < height; row++) pixels.Slice(row * width, width).CopyTo(target[((height - 1 - row) * width)..]);
        bitmap.SetImmutable(); // the image shares its pixels
        return SKImage.FromBitmap(bitmap);
    }

    private static void FlipRows(Span<Pixel> pixels, int width)
    {
        var kept = new Pixel[width];
        for (int low = 0, high = pixels.Length - width; low < high; low += width, high -= width)
        {
            pixels.Slice(low, width).CopyTo(kept);
            pixels.Slice(high, width).CopyTo(pixels[low..]);
            kept.CopyTo(pixels[high..]);
        }
    }
}
