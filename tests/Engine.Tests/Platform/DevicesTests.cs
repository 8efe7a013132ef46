/*
 * Covers what a game asks of the computer around it: opening links, showing notifications, saving
 * pictures and taking them from a camera or a chooser. Each test gets a fresh headless game, in
 * whose data folder plain folders play the part of the devices. Requests to the devices finish
 * while frames run, so the tests run frames before they read a result.
 */
using System.Globalization;
using Engine.Drawing;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class DevicesTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("https://example.org/a?b=c d", true)]
    [InlineData("http://example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("--help", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_opened(string address, bool opens)
    {
        // The opener gets a function that only records, so no browser starts. A refused address
        // has to return false and also leave this list empty.
        var opened = new List<string>();
        var links = new LinkOpener(link =>
        {
            opened.Add(link);
            return true;
        });
        Assert.Equal(opens, links.Open(address));
        // The link arrives in its escaped form: the space in the first case becomes %20.
        Assert.Equal(opens ? [new Uri(address).AbsoluteUri] : [], opened);
    }

    /// <summary>
    /// int.MinValue is the hard case: it has no positive counterpart, so negating it overflows.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    [InlineData(-5)]
    [InlineData(int.MinValue)]
    public void The_desktop_gets_a_positive_int_as_the_id_of_a_notification(int id) =>
        Assert.True(int.Parse(DesktopNotifier.ToDesktopId(id), CultureInfo.InvariantCulture) > 0);

    [Fact]
    public void Saved_pictures_stay_in_their_folder_and_never_replace_one_another()
    {
        // Two equal names that try to climb out of the folder, and an empty one, are all requested
        // before any frame runs.
        var saves = new[] { "../../cat", "../../cat", "" }.Select(name => Devices.PictureSaver.Save(name, [1])).ToList();
        game.RunUntil(() => saves.TrueForAll(save => save.IsDone));
        var folder = Path.Combine(game.DataFolder, "Devices", "Saved");
        // Ordinal order puts the capital P before c, and the space in "cat 2.png" before the dot
        // in "cat.png".
        Assert.Equal(
            ["Picture.png", "cat 2.png", "cat.png"],
            saves.Select(save => Path.GetRelativePath(folder, save.Result!)).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_headless_game_takes_camera_and_chosen_pictures_from_folders()
    {
        Assert.Empty(Devices.Cameras);
        var picture = Picture.FromPixels(2, 1, [new Pixel(255, 0, 0, 255), new Pixel(0, 0, 255, 255)]);
        foreach (var folder in new[] { "Camera", "Pictures" })
        {
            File.WriteAllBytes(
                Path.Combine(Directory.CreateDirectory(Path.Combine(game.DataFolder, "Devices", folder)).FullName, "a.png"),
                picture.EncodePng());
        }

        var camera = Assert.Single(Devices.Cameras);
        camera.Start();
        Assert.Equal(picture.ReadPixels(), camera.Picture!.ReadPixels());

        var choice = Devices.PictureChooser.Choose();
        // The choice is read only after a frame has run.
        game.RunFrame();
        Assert.Equal("a.png", Path.GetFileName(choice.Result));
    }
}
