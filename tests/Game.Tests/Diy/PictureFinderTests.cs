using System.Numerics;
using Engine.Drawing;
using Engine.Vision;
using Game.Diy.Imaging;

namespace Game.Tests.Diy;

/// <summary>Tests whether toys and drawings held in front of a webcam are recognised, in a room full of other objects.</summary>
public sealed class PictureFinderTests
{
    private static readonly PictureFinder Finder = MakeFinder("drawing.png", "teddy.png", "toy-car.png", "person-medium.png");

    private readonly List<DetectedPicture> detectedPictures = [];

    /// <param name="x">The horizontal position of the photo's middle, as a share of the view; y is measured upwards.</param>
    /// <param name="size">The photo's size, as a share of the view's height.</param>
    [Theory]
    [InlineData("drawing.png", 0.3, 0.6, 0.35, 20, 1)]
    [InlineData("drawing.png", 0.7, 0.4, 0.6, -160, 0.6)]
    [InlineData("teddy.png", 0.5, 0.5, 0.5, -25, 0.7)]
    [InlineData("toy-car.png", 0.75, 0.3, 0.5, 10, 0.8)]
    [InlineData("person-medium.png", 0.25, 0.5, 0.7, 5, 0.5)]
    public void A_known_photo_is_found_at_its_position_in_the_camera_view(
        string photo, float x, float y, float size, float angle, float light)
    {
        var room = FurnishRoom();
        AddPhoto(room, photo, new Vector2(x, y), size, angle);
        Finder.Find(CreateView(room, light), detectedPictures);
        var detectedPicture = Assert.Single(detectedPictures);
        Assert.Equal(photo, detectedPicture.Name);
        Assert.Equal(x, detectedPicture.Center.X, 0.02f);
        Assert.Equal(y, detectedPicture.Center.Y, 0.02f);
    }

    [Fact]
    public void Nothing_is_found_in_a_view_without_known_photos()
    {
        Finder.Add("Clear", 3, 2, new Pixel[6]);
        Finder.Add("Dot", 1, 1, [new Pixel(200, 0, 0)]);
        GreyscaleImage[] views = [CreateView(FurnishRoom(), 1), new(640, 480), new(640, 2), new(1, 1)];
        foreach (var view in views)
        {
            Finder.Find(view, detectedPictures);
            Assert.Empty(detectedPictures);
        }
    }

    private static PictureFinder MakeFinder(params string[] photos)
    {
        var finder = new PictureFinder();
        foreach (var photo in photos)
        {
            var displayImage = ImageProcessor.MakeDisplayImage(PhotoStudio.CutOut(photo));
            finder.Add(photo, displayImage.Width, displayImage.Height, displayImage.ReadPixels());
        }
        return finder;
    }

    /// <summary>Makes a view of another person among objects that the finder doesn't know.</summary>
    private static PixelBuffer FurnishRoom()
    {
        var room = PhotoStudio.Read("person-big.png");
        for (var i = 0; i < 12; i++)
        {
            var position = new Vector2(i % 4 * 0.3f + 0.05f, i / 4 * 0.4f + 0.1f);
            AddPhoto(room, i % 2 == 0 ? "banana.png" : "arms-down.png", position, size: 0.3f, angle: i * 50);
        }
        return room;
    }

    private static void AddPhoto(PixelBuffer room, string photo, Vector2 position, float size, float angle)
    {
        var held = PhotoStudio.Read(photo);
        held.Crop((held.Width - held.Height) / 2, 0, held.Height, held.Height);
        var middle = position * new Vector2(room.Width, room.Height);
        var toPhoto = Matrix3x2.CreateTranslation(-middle)
            * Matrix3x2.CreateRotation(-angle * MathF.PI / 180)
            * Matrix3x2.CreateScale(held.Height / (size * room.Height))
            * Matrix3x2.CreateTranslation(new Vector2(held.Height / 2f));
        for (var i = 0; i < room.Pixels.Length; i++)
        {
            var at = Vector2.Transform(new Vector2(i % room.Width, i / room.Width), toPhoto);
            if (at.X >= 0 && at.Y >= 0 && at.X < held.Width && at.Y < held.Height)
                room.Pixels[i] = held.Pixels[(int)at.Y * held.Width + (int)at.X];
        }
    }

    private static GreyscaleImage CreateView(PixelBuffer room, float light)
    {
        foreach (ref var pixel in room.Pixels.AsSpan())
            pixel = new Pixel((byte)(pixel.R * light), (byte)(pixel.G * light), (byte)(pixel.B * light));
        var view = new GreyscaleImage(640, 480);
        room.ToPicture().ReadBrightness(view);
        return view;
    }
}
