/*
 * Plays the photo camera, the AR scene and the scene for drawings against a fake device that
 * reports planes and pictures on demand, and also tests the webcam implementation with still
 * photos. A test that uses the fake first assigns it to the static
 * ARAvailabilityInitializer.Service and then opens the screen that depends on it. After that it
 * reports detections, lets the game run where a reaction takes time, and checks the scene. xUnit
 * creates the class anew for each test case, so no two cases share a Playroom.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;
using Game.Diy.AugmentedReality;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Guided;
using Game.Tests.Behaviours;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

/// <summary>Tests the game on devices that recognise floors and pictures in their camera's view.</summary>
public sealed class AugmentedRealityTests : IDisposable
{
    private static readonly ARPlane Floor = new(
        1, new Bounds(new Vector2(0.1f, 0.05f), new Vector2(0.9f, 0.6f)), [new(-1, -1), new(1, -1), new(0.7f, 1), new(-0.7f, 1)]);

    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    public AugmentedRealityTests() => PhotoStudio.Enter(room);

    public void Dispose() => room.Dispose();

    /// <summary>
    /// With AR the guide opens on the first capture, stays away on the second, and can still be
    /// called up with the How button, where it comes before the general explanation. Without AR,
    /// How leads straight to that explanation.
    /// </summary>
    [Theory]
    [InlineData(ARState.Unsupported)]
    [InlineData(ARState.Ready)]
    public void The_guide_to_moving_the_outline_opens_by_itself_once_and_only_with_AR(ARState state)
    {
        var device = new FakeArDevice(state);
        // The floor is reported in the Unsupported case too, so it is the state of the device and
        // not the presence of a plane that must keep the guide away.
        device.DetectPlanes(Floor);
        ARAvailabilityInitializer.Service = device;
        PhotoStudio.Show("Camera", "person-medium.png");
        var maker = Scenes.First<V3B>()!;
        var hasAr = state == ARState.Ready;
        maker.StartCapture();
        room.Play(hasAr ? "wait 0.5, tap OnTheFloor/Panel/Next" : "wait 0.5, expect gone OnTheFloor");
        room.Play("tap CameraScreen/Screen/Back, wait 0.5");
        maker.StartCapture();
        room.Play("wait 0.5, expect gone OnTheFloor, tap Shutter/How, wait 0.3");
        if (hasAr) room.Play("tap OnTheFloor/Panel/Next, wait 0.3");
        room.Play("expect visible HowToPhotograph/Sheet/Panel, key Escape, wait 0.3, tap CameraScreen/Screen/Back, wait 0.5");
        Assert.Empty(room.Problems);
    }

    /// <summary>The outline for the photo lies on the floor that the device has found, and grows with the distance.</summary>
    [Fact]
    public void With_AR_a_character_can_be_photographed_only_on_a_detected_floor()
    {
        var device = new FakeArDevice(ARState.Ready);
        ARAvailabilityInitializer.Service = device;
        // The introduction is marked as completed so that the guide does not open by itself in
        // front of the camera screen.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.ARInteractionIntroduction);
        PhotoStudio.Show("Camera", "person-medium.png");
        Scenes.First<V3B>()!.StartCapture();
        // Without a floor the shutter has no effect: the hint to look around is shown, and the
        // cutting sheet stays closed.
        room.Play("wait 0.5, expect visible LookAround, expect gone Live/Plane[2], tap Shutter, wait 0.3, expect gone Cutting/Sheet");

        device.DetectPlanes(Floor);
        room.Play("wait 0.3, expect visible CameraScreen/Screen/Scene/Aim/Frame, wait 1");
        var outline = Scenes.First<PlacementIndicator>()!.Object.AllBelow<Image>().First(static image => image.Name == "Frame").Object;
        Assert.Equal(0.95f, outline.LocalScale.X, 0.01f);
        device.Distance = 6;
        room.Run(1);
        Assert.Equal(1.4f, outline.LocalScale.X, 0.01f);
        // The first floor stays and a smaller plane with another number joins it. A photo must
        // still be possible with two planes.
        device.DetectPlanes(Floor, new ARPlane(2, new Bounds(default, new Vector2(0.3f, 0.2f)), Floor.Boundary));
        room.Play("wait 1, tap Shutter, wait 0.5, expect visible Cutting/Sheet, tap Cutting/Sheet/Paper/Close, wait 0.5");
        // Called without arguments, this leaves the device with no planes, so the wall photo below
        // cannot succeed thanks to the earlier floor.
        device.DetectPlanes();
        // A photo for a wall needs no floor.
        room.Play("""
            scene Serialized_DIY_House_EmptyHouse, tap Paint, wait 0.8, tap Photograph, wait 0.6
            expect gone LookAround, tap Shutter, wait 0.5, expect visible Cutting/Sheet
            """);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// The first visit begins with two warnings and a few words before the player can go back, later ones with one warning.
    /// </summary>
    [Fact]
    public void In_the_AR_scene_a_tap_on_a_detected_floor_places_the_teddy()
    {
        // No device has been assigned yet, so the main scene must not offer the way into the AR
        // scene.
        room.Play("scene Main, wait 1, expect visible Interface/Home, expect gone AroundYou/Go");
        var device = new FakeArDevice(ARState.Ready);
        ARAvailabilityInitializer.Service = device;
        // Main is left and opened again so that it is set up with the device in place. Return
        // stays hidden until the words have been read.
        room.Play("""
            scene Serialized_Home, scene Main, wait 1, tap AroundYou/Go, expect scene ARScene, wait 0.5
            expect gone Return, tap LookOut/Sheet/Panel/Yes, wait 0.4, key Escape, wait 0.4
            """);
        // The last tap comes before a floor is known and must not place the teddy.
        room.Play("""
            expect visible Friend/Shadow, tap Words/Next, wait 0.3, expect gone Return, tap Words/Next
            wait 0.3, expect gone Words, tap at 0 3, expect gone VisitingTeddy
            """);
        device.DetectPlanes(Floor);
        room.Play("""
            wait 0.2, expect visible Floor/Here, tap at 0 3, tap at 0 3, wait 0.2
            expect VisitingTeddy at 1 -3, tap Return, expect scene Main
            """);
        // On this second visit Return is there at once and the second warning does not come, so
        // Escape leads back to Main. On the first visit Escape was spent on that warning, and the
        // scene stayed open.
        room.Play("""
            wait 1, tap AroundYou/Go, expect scene ARScene, wait 0.5, expect visible Return
            tap LookOut/Sheet/Panel/Yes, wait 0.4, expect gone Together/Sheet, key Escape, expect scene Main
            """);
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(ARState.Unsupported)]
    [InlineData(ARState.Ready)]
    public void With_AR_an_own_toy_appears_where_the_device_detects_its_picture(ARState state)
    {
        var device = new FakeArDevice(state);
        ARAvailabilityInitializer.Service = device;
        var name = ToyMaking.Make(Picture.FromPixels(20, 40, Enumerable.Repeat(new Pixel(200, 30, 30), 800).ToArray()), "Boat").Name;
        room.Run(2);
        // The toy's picture is prepared for tracking only if the device is ready. Otherwise the
        // collection stays empty, and the device is given nothing to look for.
        Assert.Equal(state == ARState.Ready ? [name] : [], CreateTrackingImages.TextureData.Keys);
        // The warning is only for players who walk about with the device.
        room.Play($"""
            scene ARDrawings, wait 1
            {(state == ARState.Ready ? "tap LookOut/Sheet/Panel/Yes" : "expect gone LookOut")}
            wait 0.5
            """);
        Assert.Equal(CreateTrackingImages.TextureData.Keys, device.Images);
        if (state != ARState.Ready) return;

        // The three lists are added, updated and removed images. "Stranger" belongs to no toy and
        // must be passed over without a complaint.
        device.ReportImages(new TrackedImages([new(name, new Vector3(2, 1, 0)), new("Stranger", default)], [], []));
        room.Play($"wait 1, expect gone Hint, expect visible \"{name}\"");
        var boat = Assert.Single(Scenes.All<DIYObject>(), item => item.Name == name).Object;
        // No frame runs between this report and the check, so the toy has to move during the event
        // itself. The same holds for hiding it below.
        device.ReportImages(new TrackedImages([], [new(name, new Vector3(3, 1, 0))], []));
        Assert.Equal((new Vector3(3, 1, 0), Vector3.One), (boat.Position, boat.LocalScale));
        device.ReportImages(new TrackedImages([], [], [new(name, default)]));
        Assert.False(boat.Active);
        room.Play("tap Home, expect scene Main");
        Assert.Empty(room.Problems);
    }

    /// <summary>A toy that is covered for a moment must not disappear.</summary>
    [Fact]
    public void A_toy_recognised_by_a_webcam_disappears_shortly_after_leaving_the_view()
    {
        // The camera has two pictures. The toy is cut out of the first one, so it is in view until
        // Switch brings up the second.
        PhotoStudio.Show("Camera", "teddy.png", "toy-car.png");
        var name = ToyMaking.Make(PhotoStudio.CutOut("teddy.png").ToPicture(), "Bruno").Name;
        room.Play($"scene ARDrawings, wait 0.5, expect visible \"{name}\"");
        var bruno = Assert.Single(Scenes.All<DIYObject>(), item => item.Name == name).Object;
        Assert.Equal(0, bruno.Position.Flat().Length(), 0.1f); // in the middle of the view, like the toy in the photo
        Scenes.First<ARCamera>()!.Switch(); // now the camera sees a car instead
        // The toy must still be there after 0.4 seconds and be gone after 0.8, so the delay before
        // it is hidden has to lie between the two.
        room.Run(0.4);
        Assert.True(bruno.Active);
        room.Run(0.4);
        Assert.False(bruno.Active);
        Assert.Empty(room.Problems);
    }

    /// <summary>A search may end after the player has left, when the toy is no longer in view. Two photos may show the same toy.</summary>
    [Fact]
    public async Task Outdated_webcam_searches_are_ignored_and_a_toy_with_two_photos_is_found_once()
    {
        var webcam = new DesktopAugmentedReality();
        var teddy = PhotoStudio.Read("teddy.png").ToPicture();
        var wall = PhotoStudio.Read("almost-nothing.png").ToPicture();
        // Both names get the same cut-out, so one view of the teddy matches two registered
        // pictures.
        foreach (var name in (string[])["Bruno", "His twin"])
            await webcam.AddImage(name, ImageProcessor.MakeDisplayImage(PhotoStudio.CutOut("teddy.png")), 0.1f);
        var found = 0;
        webcam.TrackedImagesChanged += images => found += images.Added.Count;
        // A single frame starts a search, but the teddy is not seen again before the wall fills
        // the view. Nothing may be announced, even if that search succeeded.
        ShowToWebcam(teddy, frames: 1);
        room.Run(1);
        ShowToWebcam(wall, frames: 10);
        Assert.Equal(0, found);
        ShowToWebcam(teddy, frames: 10);
        // The teddy now stays in view for ten frames. Announcing both names would give 2 here.
        Assert.Equal(1, found);

        void ShowToWebcam(Picture view, int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                webcam.SearchPictures(view, Matrix3x2.Identity);
                // One frame of game time passes after each view, so that searches are spread over
                // time as with a running camera.
                room.Run(1.0 / Time.FrameRate);
            }
        }
    }
}
