/*
 * Compiles the SVG files in parallel and writes them as one pack through BuildOutput.Make, which
 * skips the work if no source has changed.
 */
using System.Collections.Concurrent;
using Engine.Drawing;

namespace Workshop.Art;

/// <summary>Compiles all drawings of the content into one pack, which the game can load quickly.</summary>
public static class PicturePackBuilder
{
    public static void Make(string content, BuildOutput output)
    {
        // The stamp depends on the order of the sources, so a fixed order keeps it stable.
        var drawings = PicturePack.FindSvgFiles(content).OrderBy(drawing => drawing.Key, StringComparer.Ordinal).ToList();
        // As a source, the assembly makes a changed reader rebuild the pack.
        var readerAssembly = typeof(SvgReader).Assembly.Location;
        output.Make(
            PicturePack.FileName, [readerAssembly, .. drawings.Select(drawing => drawing.Value)],
            target => PicturePack.Write(target, Compile(drawings)));
    }

    private static KeyValuePair<string, VectorPicture>[] Compile(List<KeyValuePair<string, string>> drawings)
    {
        var compiled = new KeyValuePair<string, VectorPicture>[drawings.Count];
        var faults = new ConcurrentBag<string>();
        Parallel.For(0, drawings.Count, i =>
        {
            // Each iteration fills its own slot, so the array needs no lock.
            try { compiled[i] = KeyValuePair.Create(drawings[i].Key, SvgReader.Read(drawings[i].Value)); }
            catch (InvalidDataException fault) { faults.Add(fault.Message); }
        });
        // Make catches this, prints all faults and keeps the old pack.
        return faults.IsEmpty ? compiled : throw new InvalidDataException(string.Join('\n', faults.Order()));
    }
}
