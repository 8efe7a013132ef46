/*
 * Plays with the toy camera of a meadow room and checks the prints it makes, both as objects in
 * the scene and as files in SavedPictures. xUnit builds a new instance for each test, so each one
 * gets its own room, waits for it in the constructor and disposes it at the end. Scripted steps
 * passed to Play act as the player, while some tests call components directly to reach a state
 * that taps can't. Prints and Files read the scene and the folder anew on each access, so the same
 * expression can be compared before and after a step.
 */
using System.Numerics;
using Engine.Audio;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.Diy.Imaging;
using Game.Diy.ToyCamera;
using Game.Kitchen.FullScreen;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

public sealed class ToyCameraTests : IDisposable
{
    private readonly Playroom room = new("Serialized_Theme_Meadow", Playroom.GameContent);

    public ToyCameraTests() => room.WaitForRoom();

    private static List<DIYObject> Prints => Scenes.All<DIYObject>().FindAll(static item => item.Type == DiyObjectType.Polaroid);

    /// <summary>
    /// GetFiles throws if the folder is missing and promises no order. It is therefore read only
    /// after a print was made, and Files[0] need not belong to Prints[0].
    /// </summary>
    private static string[] Files => Directory.GetFiles(DataFolder.Resolve("SavedPictures"));

    public void Dispose() => room.Dispose();

    [Fact]
    public void Prints_made_within_one_second_are_all_kept_and_deleting_one_deletes_its_file()
    {
        // The waits put 0.4 seconds between two shots, so the first and the third are about 0.8
        // seconds apart. File names that differed only by the second would collide here and leave
        // fewer than three files.
        for (var i = 0; i < 3; i++) room.Play("tap Seats/Camera, wait 0.2, tap Finder, wait 0.2");
        room.Run(2);
        Assert.Equal((3, 3), (Prints.Count, Files.Length));
        room.Restart();
        Assert.Equal(3, Prints.Count);

        // Fetched before the deletion, because the print can't be asked for its picture
        // afterwards.
        var photo = Prints[0].Object.FindBelow<SpriteAutoRescale>()!.Get<Sprite>()!.Picture!;
        var bin = Prints[0].Get<Destroyable>()!;
        bin.MarkAsCanBeDestroyed(); // as if the player had just dropped it
        Assert.True(bin.DestroyDestroyable());
        room.Run(0.5);
        Assert.Equal((2, 2), (Prints.Count, Files.Length));
        Assert.True(photo.IsDestroyed, "the photo of a deleted print must be freed");
        // With the backups gone, the overwritten file can't be restored from them. One good and
        // one unreadable picture remain, so the restart has to bring back one print.
        TemporaryData.DeleteBackups(DataFolder.Path);
        File.WriteAllText(Files[0], "no picture");
        room.Restart();
        Assert.Single(Prints);
    }

    /// <summary>A print flies out of the camera in a random direction.</summary>
    [Fact]
    public void A_new_print_does_not_land_hidden_behind_a_present()
    {
        var present = Scenes.Named("PresentRound")!.Get<Box>()!.RestBounds;
        // One lucky direction would prove nothing, so the throw is repeated, each time from the
        // middle of the present's right edge.
        for (var i = 0; i < 8; i++)
        {
            var photo = Picture.FromPixels(1, 1, [default]);
            var print = PolaroidSerializer.Instance!.CreatePolaroidPrefabInstance(photo, new Vector3(present.Max.X, present.Center.Y, 0))!;
            room.Run(1.5);
            var area = print.Get<Box>()!.RestBounds;
            // Width and height of the overlap. Spans of 1 to 3 and 0 to 2 give 2 - 1 = 1. Without
            // the lower limit of zero, two negative gaps would multiply to a positive area.
            var hidden = Vector2.Max(Vector2.Min(area.Max, present.Max) - Vector2.Max(area.Min, present.Min), default);
            // A print whose lower edge is below that of the present passes whatever the overlap.
            // Otherwise less than 70 % of its own area may be covered, which is 2.8 for a print of
            // 2 by 2.
            Assert.True(
                area.Min.Y < present.Min.Y || hidden.X * hidden.Y < area.Size.X * area.Size.Y * 0.7f, $"{area} behind {present}");
            print.Destroy();
        }
    }

    /// <summary>These prints are black while the picture is taken, which fails for a screen a thousand times as large.</summary>
    [Fact]
    public void Prints_that_are_not_shared_stay_visible_if_no_picture_of_the_place_can_be_taken()
    {
        room.Play("tap Seats/Camera, wait 0.2, tap Finder, wait 2");
        PolaroidSerializer.Instance!.MakeAllPrivate();
        var size = Screen.Size;
        room.Resize(size * 1000);
        // Has to run while the screen is oversized. At the normal size the picture would succeed
        // and the test would prove nothing.
        Scenes.First<DIYSceneSerializer>()!.SaveImmediate();
        room.RunFrame();
        room.Resize(size);
        Assert.True(Assert.Single(Prints).Get<PolaroidCreator>()!.IsPhotoVisible);
    }

    [Fact]
    public void A_photo_of_a_print_that_is_not_shared_is_not_shared_either()
    {
        room.Play("tap Seats/Camera, wait 0.2, tap Finder, wait 2");
        PolaroidSerializer.Instance!.MakeAllPrivate();
        // The private print lies 5 units beside the viewfinder for the first photo and in its
        // middle for the second.
        foreach (var distance in new[] { 5, 0 })
        {
            room.Play("tap Seats/Camera, wait 0.2");
            Prints[0].Object.Position = Scenes.Named("Finder")!.Position + new Vector3(distance, 0, 0);
            room.Play("tap Finder, wait 2");
        }
        // In the order they were made: the print made private, the photo taken without it, and the
        // photo that shows it.
        Assert.Equal([true, false, true], Prints.Select(static print => print.Get<PolaroidCreator>()!.IsPrivate));
    }

    /// <summary>The viewfinder that was tapped disappears at once, which mustn't silence it.</summary>
    [Fact]
    public void Taking_a_photo_with_the_toy_camera_plays_the_shutter_sound()
    {
        // There is no wait after the last tap, since a sound that has ended is no longer playing.
        room.Play("tap Seats/Camera, wait 0.5, tap Finder");
        Assert.Contains(Scenes.All<SoundSource>(), static source => source is { IsPlaying: true, Sound.Name: "reaction-shutter" });
    }

    /// <summary>The saved picture has no paper border, and can only be saved once.</summary>
    [Fact]
    public void A_print_can_be_saved_once_to_the_devices_pictures_without_its_border()
    {
        room.Play("tap Seats/Camera, wait 0.2, tap Finder, wait 2");
        var photo = Picture.FromFile(File.ReadAllBytes(Files[0]))!;
        var print = Prints[0].Get<FullScreenTrigger>()!;
        print.Get<PolaroidCreator>()!.SetupFullScreenInteraction();
        print.Show();
        room.Run(1);
        // The interaction only exists once Show has run, and Show needs the setup call before it.
        var saveButton = print.SpawnedInteraction!.Object.FindBelow<Screenshot>()!;
        saveButton.Get<Button>()!.Click();
        room.Run(0.5);

        var saved = Picture.FromFile(File.ReadAllBytes(Assert.Single(Directory.GetFiles(DataFolder.Resolve("Devices/Saved")))))!;
        Assert.Equal(photo.Size, saved.Size);
        // Zip stops at the shorter sequence, so the sizes are compared first. A mean difference of
        // up to one step in green allows for rounding, not for a picture that is shifted or
        // framed.
        var differences = photo.ReadPixels().Zip(saved.ReadPixels(), static (original, copy) => Math.Abs(original.G - copy.G));
        Assert.InRange(differences.Average(), 0, 1);
        Assert.False(saveButton.Object.Active);
    }

    /// <summary>The viewfinder's size and position are the same each time, however it was put away.</summary>
    [Fact]
    public void The_viewfinder_follows_the_toy_camera_and_reopens_in_its_original_size()
    {
        var camera = Scenes.First<IngameScreenshot>()!;
        var frame = camera.Object.Children.First(static child => child.Name == "Finder");
        // Taps lead from hidden to full size, to 0.8 of it and back to hidden. This one opens the
        // viewfinder, so the three below go once around and end at full size again.
        room.Play("tap Seats/Camera, wait 0.3");
        var offset = frame.Position - camera.Object.Position;
        var size = frame.Scale;
        room.Play("drag Seats/Camera to -1 -3, wait 1");
        Assert.Equal(offset.X, (frame.Position - camera.Object.Position).X, 0.01f);
        room.Tap(camera.Get<Engine.Physics.Box>()!.Center); // makes the viewfinder smaller
        Assert.Equal(size.X * 0.8f, frame.Scale.X, 0.01f);
        room.Tap(camera.Get<Engine.Physics.Box>()!.Center); // hides it
        Assert.False(frame.Active);
        room.Tap(camera.Get<Engine.Physics.Box>()!.Center);
        Assert.Equal(size.X, frame.Scale.X, 0.01f);
        Assert.Empty(room.Problems);
    }

    /// <summary>The player may carry the camera anywhere, and outside the place there is nothing to photograph.</summary>
    [Theory]
    [InlineData(-17.5f, -4.2f)]
    [InlineData(17.5f, -4.2f)]
    [InlineData(0, 4)]
    public void The_viewfinder_stays_within_the_edges_of_the_place(float x, float y)
    {
        var camera = Scenes.First<IngameScreenshot>()!;
        camera.OnTap();
        // Set directly instead of dragged, so that the camera really gets to these coordinates.
        // The single frame after it has to be enough to push the viewfinder back inside.
        camera.Object.Position = new Vector3(x, y, 0);
        room.RunFrame();
        var frame = Scenes.Named("Finder")!.Get<Sprite>()!.Bounds;
        Assert.True(
            frame.Min.X >= World.GetWorldLeftEdge && frame.Max.X <= World.GetWorldRightEdge && frame.Max.Y <= World.GetTopOfTheWorld
                && frame.Min.Y >= World.GetBottomOfTheWorld);
    }
}
