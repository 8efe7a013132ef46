using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Engine.Drawing;

/// <summary>Reads SVG files. They may come from a downloaded pack, so they can't access other files or the network.</summary>
public static partial class SvgReader
{
    private const float MeasureScale = 0.25f;
    private const byte MaxInvisibleAlpha = 12; // of 255
    private const string NoDrawing = "This isn't an SVG drawing, or it has no size.";

    private static readonly XmlReaderSettings SafeSettings = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    static SvgReader()
    {
        SvgDocument.DisableDtdProcessing = true;
        SvgDocument.ResolveExternalXmlEntites = ExternalType.None;
        SvgDocument.ResolveExternalImages = ExternalType.None;
        SvgDocument.ResolveExternalElements = ExternalType.None;
    }

    /// <summary>Reads a file. Throws an <see cref="InvalidDataException"/> with the file's name if anything is wrong with it.</summary>
    public static VectorPicture Read(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            return Read(stream);
        }
        catch (Exception failure)
        {
            throw new InvalidDataException($"{file}: {failure.Message}", failure);
        }
    }

    /// <param name="isUntrusted">
    /// Whether the drawing comes from somebody else. References outside the drawing then make it invalid, instead of being left out.
    /// </param>
    public static VectorPicture Read(Stream file, bool isUntrusted = false)
    {
        using var text = XmlReader.Create(file, SafeSettings);
        var document = XDocument.Load(text);
        if (document.Root!.Name.LocalName != "svg") throw new InvalidDataException(NoDrawing);
        if (isUntrusted) SvgValidator.Check(document);
        CompleteGradients(document);

        using var svg = new SKSvg();
        using var reader = document.CreateReader();
        var picture = svg.Load(reader);
        if (picture is null || picture.CullRect.IsEmpty) throw new InvalidDataException(NoDrawing);
        using var shapes = picture.Serialize();
        return new VectorPicture(
            picture.CullRect.Size, ReadSlices(document), Measure(picture), FindSolidColor(document, picture), shapes.ToArray());
    }

    /// <summary>Returns the box around everything visible. It is measured on a small copy and may be slightly too large.</summary>
    private static SKRect Measure(SKPicture picture)
    {
        var width = (int)MathF.Ceiling(picture.CullRect.Width * MeasureScale);
        var height = (int)MathF.Ceiling(picture.CullRect.Height * MeasureScale);
        using var copy = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8));
        using var canvas = new SKCanvas(copy);
        canvas.Scale(MeasureScale);
        canvas.DrawPicture(picture);
        var left = width;
        var top = height;
        var right = 0;
        var bottom = 0;
        var pixels = copy.GetPixelSpan();
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * copy.RowBytes, width);
            if (row.IndexOfAnyExceptInRange((byte)0, MaxInvisibleAlpha) is not (>= 0 and var first)) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExceptInRange((byte)0, MaxInvisibleAlpha) + 1);
            top = Math.Min(top, y);
            bottom = y + 1;
        }
        return left < right
            ? new SKRect(left / MeasureScale, top / MeasureScale,
                Math.Min(right / MeasureScale, picture.CullRect.Width), Math.Min(bottom / MeasureScale, picture.CullRect.Height))
            : SKRect.Create(picture.CullRect.Size);
    }

    /// <summary>Returns the colour of a drawing that is a single shape filling all of it; an empty colour for all others.</summary>
    private static SKColor FindSolidColor(XDocument document, SKPicture picture)
    {
        if (document.Descendants().Count() > 2) return SKColor.Empty; // the root and one shape
        const int Side = 16;
        using var copy = new SKBitmap(new SKImageInfo(Side, Side, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(copy);
        canvas.Scale(Side / picture.CullRect.Width, Side / picture.CullRect.Height);
        canvas.DrawPicture(picture);
        var pixels = MemoryMarshal.Cast<byte, uint>(copy.GetPixelSpan());
        return pixels.ContainsAnyExcept(pixels[0]) ? SKColor.Empty : copy.GetPixel(0, 0);
    }

    /// <summary>
    /// Adds the missing stops at both ends of gradients. Skia forgets the positions of all stops when it stores a gradient that doesn't
    /// reach from 0 to 1.
    /// </summary>
    private static void CompleteGradients(XDocument document)
    {
        foreach (var gradient in document.Descendants().Where(e => e.Name.LocalName is "linearGradient" or "radialGradient"))
        {
            var stops = gradient.Elements().Where(e => e.Name.LocalName == "stop").ToList();
            if (stops.Count == 0) continue;
            if (ReadOffset(stops[0]) > 0) stops[0].AddBeforeSelf(CopyStop(0, stops[0]));
            if (ReadOffset(stops[^1]) < 1) stops[^1].AddAfterSelf(CopyStop(1, stops[^1]));
        }
    }

    private static float ReadOffset(XElement stop)
    {
        var text = stop.Attribute("offset")?.Value.Trim() ?? "0";
        var isPercent = text.EndsWith('%');
        if (!float.TryParse(text.TrimEnd('%'), CultureInfo.InvariantCulture, out var offset)) return 0;
        return isPercent ? offset / 100 : offset;
    }

    private static XElement CopyStop(float offset, XElement stop)
    {
        var copy = new XElement(stop);
        copy.SetAttributeValue("offset", offset);
        return copy;
    }

    /// <summary>Reads the edges of a stretchable picture from its first comment: nine-slice, then left, top, right and bottom.</summary>
    private static NineSlice? ReadSlices(XDocument document)
    {
        var comment = document.DescendantNodes().OfType<XComment>().FirstOrDefault()?.Value ?? "";
        if (SlicesPattern().Match(comment) is not { Success: true } found) return null;
        float Edge(int number) => float.Parse(found.Groups[number].Value, CultureInfo.InvariantCulture);
        return new NineSlice(Edge(1), Edge(2), Edge(3), Edge(4));
    }

    [GeneratedRegex(@"nine-slice\s+(\d+(?:\.\d+)?)\s+(\d+(?:\.\d+)?)\s+(\d+(?:\.\d+)?)\s+(\d+(?:\.\d+)?)")]
    private static partial Regex SlicesPattern();
}
