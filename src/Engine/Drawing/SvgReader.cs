using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Svg;
using Svg.Skia;

namespace Engine.Drawing;

/// <summary>Reads SVG files. They may come from a downloaded pack, so a drawing can never reach for other files or the network.</summary>
public static partial class SvgReader
{
    private static readonly XmlReaderSettings Careful = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    static SvgReader()
    {
        SvgDocument.DisableDtdProcessing = true;
        SvgDocument.ResolveExternalXmlEntites = ExternalType.None;
        SvgDocument.ResolveExternalImages = ExternalType.None;
        SvgDocument.ResolveExternalElements = ExternalType.None;
    }

    /// <summary>Reads a file; whatever is wrong with it comes as an <see cref="InvalidDataException"/> that names it.</summary>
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

    /// <param name="isStrangers">What would only be left out of a drawing of the game's own makes the whole of it unwelcome.</param>
    public static VectorPicture Read(Stream file, bool isStrangers = false)
    {
        using var text = XmlReader.Create(file, Careful);
        var document = XDocument.Load(text);
        if (isStrangers) SvgRules.Check(document);
        CompleteGradients(document);

        using var svg = new SKSvg();
        using var reader = document.CreateReader();
        var picture = svg.Load(reader);
        if (picture is null || picture.CullRect.IsEmpty) throw new InvalidDataException("This is no drawing, or one without a size.");
        using var shapes = picture.Serialize();
        return new VectorPicture(picture.CullRect.Size, ReadSlices(document), shapes.ToArray());
    }

    /// <summary>Skia forgets where a gradient's colours sit when it stores one that doesn't reach from 0 to 1; so each gets both its ends.</summary>
    private static void CompleteGradients(XDocument document)
    {
        foreach (var gradient in document.Descendants().Where(e => e.Name.LocalName is "linearGradient" or "radialGradient"))
        {
            var stops = gradient.Elements().Where(e => e.Name.LocalName == "stop").ToList();
            if (stops.Count == 0) continue;
            if (Offset(stops[0]) > 0) stops[0].AddBeforeSelf(MovedTo(0, stops[0]));
            if (Offset(stops[^1]) < 1) stops[^1].AddAfterSelf(MovedTo(1, stops[^1]));
        }
    }

    private static float Offset(XElement stop)
    {
        var text = stop.Attribute("offset")?.Value.Trim() ?? "0";
        var isPercent = text.EndsWith('%');
        if (!float.TryParse(text.TrimEnd('%'), CultureInfo.InvariantCulture, out var offset)) return 0;
        return isPercent ? offset / 100 : offset;
    }

    private static XElement MovedTo(float offset, XElement stop)
    {
        var copy = new XElement(stop);
        copy.SetAttributeValue("offset", offset);
        return copy;
    }

    /// <summary>Whoever draws a stretchable picture says so in its first comment: nine-slice, then left, top, right and bottom.</summary>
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
