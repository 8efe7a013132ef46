/*
 * Measures separately the two steps of finding photos in a camera picture: turning the picture
 * into brightness values, and searching those for the photos that SetUp has added. Both steps
 * share one greyscale image, which Read fills and Find searches.
 */
using BenchmarkDotNet.Attributes;
using Engine.Drawing;
using Engine.Vision;

namespace Benchmarks.Vision;

/// <summary>
/// Searches a webcam's picture for four photos. The game thread calls <see cref="Read"/>, and another thread calls <see cref="Find"/>.
/// </summary>
[MemoryDiagnoser]
public class PictureFinderBenchmark
{
    private readonly PictureFinder finder = new();
    private readonly GreyscaleImage image = new(640, 480);
    private readonly List<DetectedPicture> detectedPictures = [];
    private Picture cameraPicture = null!;

    [GlobalSetup]
    public void SetUp()
    {
        foreach (var name in (string[])["teddy", "toy-car", "drawing", "banana"])
        {
            var photo = Open($"tests/Game.Tests/Diy/photos/{name}.png");
            finder.Add(name, photo.Width, photo.Height, photo.ReadPixels());
        }
        cameraPicture = Open("tests/walks/held-up/Devices/Camera/view.jpg");
        // Find can be measured in a process where Read is not, so the image has to be filled here.
        Read();
    }

    [Benchmark]
    public void Read() => cameraPicture.ReadBrightness(image);

    [Benchmark]
    public void Find() => finder.Find(image, detectedPictures);

    private static Picture Open(string file) => Picture.FromFile(File.ReadAllBytes(Repository.Find(file)))!;
}
