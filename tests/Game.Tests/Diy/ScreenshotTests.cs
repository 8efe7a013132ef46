using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Diy.Imaging;

namespace Game.Tests.Diy;

/// <summary>Tests pictures taken of the game, or of a part of what a camera sees.</summary>
public sealed class ScreenshotTests : IDisposable
{
    private static readonly Pixel Red = new(255, 0, 0);
    private static readonly Pixel Blue = new(0, 0, 255);

    private readonly string folder = Directory.CreateTempSubdirectory("screenshots").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Objects_to_hide_are_hidden_only_while_the_screenshot_is_taken()
    {
        using var game = Open("""
            { "#Studio": {
                "Camera": {}, "Screenshot": { "height": 10, "objectsToHide": ["#Hand", "#Asleep"], "shouldDestroyAfterScreenshot": false },
                "DisplayImageScreenshotTaker": { "removeBg": false },
                "Box": { "size": [2, 1], "offset": [0, 0] }, "#Toy": { "Sprite": {} }, "#Hand": { "at": [0, 0, -1], "Sprite": {} },
                "#Asleep": { "active": false }
            } }
            """);
        var studio = Scenes.First<Screenshot>()!;
        var toy = studio.Object.Children[0];
        var hand = studio.Object.Children[1];
        var asleep = studio.Object.Children[2];
        toy.Get<Sprite>()!.Picture = Plain(Red);
        hand.Get<Sprite>()!.Picture = Plain(Blue);
        var seen = new List<(int Width, int Height, Pixel Middle)>();
        void Look(Picture photo) =>
            seen.Add((photo.Width, photo.Height, photo.ReadPixels()[photo.Width * (photo.Height / 2) + photo.Width / 2]));

        studio.Get<DisplayImageScreenshotTaker>()!.TakeScreenshot(Look);
        Assert.Equal([(20, 10, Red)], seen);
        Assert.Equal((true, false), (hand.Active, asleep.Active));

        studio.TakeScreenshot(saveScreenshotToGallery: true);
        studio.TakeScreenshot(saveScreenshotToGallery: false);
        game.Run(0.5);
        Assert.Single(Directory.GetFiles(DataFolder.Resolve("Devices/Saved")));
        Assert.Empty(game.Problems);
    }

    /// <summary>On a device with augmented reality, only what is between the four corners becomes the photo.</summary>
    [Theory]
    [InlineData(false, 30)]
    [InlineData(true, 512)]
    public void With_AR_only_the_area_between_the_four_corners_becomes_the_photo(bool isSupported, int size)
    {
        using var game = Open("""
            {
              "#Finder": {
                "Canvas": {}, "ARCamera": { "image": "#Live", "shutter": "#Live", "noCameraNotice": "#A", "otherCamera": "#B" },
                "ARScreenCameraHandler": { "arCam": "#", "dismissButton": "#Live", "biLerp": "#Live" },
                "#Live": {
                  "size": [400, 300], "Image": {}, "Button": {},
                  "BilinearInterpolation": {
                    "topLeftVertex": "#1", "topRightVertex": "#2", "bottomLeftVertex": "#3", "bottomRightVertex": "#4"
                  },
                  "#1": { "anchor": "top left", "VertexPoint": { "cam": "#Live" } },
                  "#2": { "anchor": "top left", "at": [100, 0], "VertexPoint": { "cam": "#Live" } },
                  "#3": { "anchor": "bottom left", "VertexPoint": { "cam": "#Live" } },
                  "#4": { "anchor": "bottom left", "at": [100, 0], "VertexPoint": { "cam": "#Live" } }
                },
                "#A": {}, "#B": {}
              }
            }
            """);
        var pixels = Enumerable.Range(0, 40 * 30).Select(static i => i % 40 < 10 ? Blue : Red).ToArray();
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(DataFolder.Resolve("Devices/Camera")).FullName, "seen.png"),
            Picture.FromPixels(40, 30, pixels).EncodePng());
        var camera = Scenes.First<ARCamera>()!;
        var screen = Scenes.First<ARScreenCameraHandler>()!;
        Picture? photo = null;
        camera.onSnapEvent += (taken, _, _) => photo = taken;
        screen.SetARSupported(isSupported);
        camera.SetARSupported(isSupported);
        screen.TakePicture();
        Assert.Null(photo);
        camera.EnableCamera(false);
        game.Run(0.2);
        screen.TakePicture();
        game.Run(0.1);
        Assert.Equal((size, size), (photo!.Width, photo.Height));
        Assert.Equal(isSupported, photo.ReadPixels().All(static pixel => pixel == Blue));
    }

    /// <summary>The photo must be upright and not mirrored, though the player sees a mirror image while taking it.</summary>
    [Theory]
    [InlineData(ScreenOrientation.LandscapeLeft, 0, 29)]
    [InlineData(ScreenOrientation.LandscapeRight, 29, 0)]
    [InlineData(ScreenOrientation.Portrait, 29, 29)]
    [InlineData(ScreenOrientation.PortraitUpsideDown, 0, 0)]
    public void A_photo_is_upright_however_the_device_is_held(ScreenOrientation held, int x, int y)
    {
        using var game = Open("""
            {
              "#Finder": {
                "Canvas": {}, "ARCamera": { "image": "#Live", "shutter": "#Live", "noCameraNotice": "#A", "otherCamera": "#B" },
                "#Live": { "Image": {}, "Button": {} }, "#A": {}, "#B": {}
              }
            }
            """);
        var pixels = new Pixel[40 * 30];
        Array.Fill(pixels, Blue);
        pixels[29 * 40 + 5] = Red; // the upper left corner of the square that the photo keeps
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(DataFolder.Resolve("Devices/Camera")).FullName, "seen.png"),
            Picture.FromPixels(40, 30, pixels).EncodePng());
        var camera = Scenes.First<ARCamera>()!;
        Picture? photo = null;
        camera.onSnapEvent += (taken, _, _) => photo = taken;
        camera.EnableCamera(false);
        game.Run(0.2);
        Assert.True(Vector2.Transform(-Vector2.UnitX, Scenes.Named("Live")!.ToWorld).X > 0);
        Screen.Orientation = held;
        camera.TakePicture();
        Assert.Equal(y * 30 + x, Array.IndexOf(photo!.ReadPixels(), Red));
    }

    private static Picture Plain(Pixel colour) => Picture.FromPixels(400, 400, [.. Enumerable.Repeat(colour, 400 * 400)]);

    private HeadlessGame Open(string scene)
    {
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "scenes")).FullName, "Studio.json"), scene);
        var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Studio", ContentFolders = [folder] });
        game.RunFrame();
        return game;
    }
}
