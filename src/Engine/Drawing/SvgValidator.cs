using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Engine.Drawing;

/// <summary>Checks that a drawing refers only to its own parts, and that it can be drawn in reasonable time.</summary>
internal sealed partial class SvgValidator
{
    private const int MaxDepth = 100;
    private const int MaxParts = 200_000; // a few elements that refer to one another repeatedly could take years to draw

    private const string TooDeep = "The drawing's elements are nested too deeply.";

    private readonly Dictionary<string, XElement> elementsById = [];
    private readonly Dictionary<XElement, (long Parts, int Depth)> measured = [];

    private SvgValidator(XDocument drawing)
    {
        using (var reader = drawing.CreateReader())
            while (reader.Read())
                if (reader.Depth > MaxDepth) throw new InvalidDataException(TooDeep);
        // If several elements have the same id, the first one counts, except that a part takes precedence over the element around it.
        foreach (var element in drawing.Descendants())
            if (element.Attribute("id") is { Value: var id }
                && (!elementsById.TryGetValue(id, out var first) || element.Ancestors().Contains(first)))
                elementsById[id] = element;
    }

    /// <exception cref="InvalidDataException">The drawing refers to something outside, or would take too long to draw.</exception>
    public static void Check(XDocument drawing)
    {
        if (drawing.Root is { } root) new SvgValidator(drawing).Measure(root, 0);
    }

    /// <summary>Counts everything that is drawn for an element, and its nesting depth. What it refers to counts as a part of it.</summary>
    private (long Parts, int Depth) Measure(XElement element, int depth)
    {
        if (measured.TryGetValue(element, out var size)) return size;
        size = (1, 0);
        if (depth <= MaxDepth)
            foreach (var part in element.Elements().Concat(FindReferences(element)))
            {
                var (parts, deep) = Measure(part, depth + 1);
                size = (size.Parts + parts, Math.Max(size.Depth, deep + 1));
            }
        if (depth > MaxDepth || size.Depth > MaxDepth) throw new InvalidDataException(TooDeep);
        if (size.Parts > MaxParts) throw new InvalidDataException($"The drawing consists of more than {MaxParts} elements.");
        return measured[element] = size;
    }

    private IEnumerable<XElement> FindReferences(XElement element)
    {
        var texts = element.Attributes()
            .Select(static attribute => attribute.Name.LocalName == "href" ? $"url({attribute.Value})" : attribute.Value);
        if (element.Name.LocalName == "style")
            texts = texts.Append(element.Value.Replace("@import", "url(@import)", StringComparison.OrdinalIgnoreCase));
        foreach (var text in texts.Where(static text => text.Contains("url(", StringComparison.OrdinalIgnoreCase)))
            foreach (Match reference in ReferencePattern().Matches(text))
            {
                var to = reference.Groups[1].Value;
                if (!to.StartsWith('#'))
                    throw new InvalidDataException($"A drawing may only refer to its own parts, not to {(to.Length > 80 ? to[..80] : to)}");
                if (elementsById.TryGetValue(to[1..], out var part)) yield return part;
            }
    }

    [GeneratedRegex("""url\(\s*["']?([^"')]*)""", RegexOptions.IgnoreCase)]
    private static partial Regex ReferencePattern();
}
