/*
 * Plays through making characters with mask windows, from the viewfinder to the saved files, and
 * tests the window handler by itself. Most tests open a Playroom, put photos into the simulated
 * camera or album, and drive the screens with text commands whose order and waits matter. The last
 * test instead writes its own small scene into a temporary folder and runs it in a HeadlessGame.
 * Results are read from the objects in the loaded scenes, which have to be looked up again after a
 * restart.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Picker.Editing;
using Game.Tests.Behaviours;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

/// <summary>Tests characters and toys that are cut out by a window in the viewfinder.</summary>
public sealed class MaskCreatorTests : IDisposable
{
    /// <summary>
    /// The test runner creates an instance for each test, so tests don't share this folder.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("windows").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_character_cut_out_by_one_window_can_be_resized_and_is_kept_after_a_restart()
    {
        using var room = Open();
        // Leads from the room to the viewfinder. It is played twice: leaving the viewfinder must
        // make no puppet, and taking the photo must make one.
        const string toFinder = "tap Everybody, wait 0.7, tap New, wait 0.7, tap Puppet, wait 0.5, ";
        room.Play($"{toFinder} expect visible Windows/Whole, tap CameraScreen/Screen/Back, wait 0.5");
        Assert.Empty(FindPuppets());
        room.Play($"{toFinder} tap Shutter, wait 0.5, tap Done, wait 2");

        var character = Assert.Single(FindPuppets());
        var name = character.Name;
        Assert.InRange(Height(character), 2.9f, 3.3f);
        // A puppet consists of a single picture, so its editor must not offer a next sheet.
        room.Play("""
            tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1, tap Change, wait 1
            tap PeopleEditor/Sheet/Paper/Mat, wait 0.3, expect gone PeopleEditor/Sheet/Paper/Mat/Next
            """);
        // Shrinking to 0.8 turns a height of 2.9 to 3.3 into about 2.3 to 2.6, the range that is
        // expected here and again after the restart.
        room.Play("pinch 0.8, wait 0.5, tap Enough, tap Parts/Done, wait 1");
        Assert.InRange(Height(character), 2.3f, 2.6f);

        room.Restart();

        // The restart replaces the scene objects, so the character is looked up again instead of
        // using the old reference.
        character = Assert.Single(FindPuppets());
        Assert.Equal(name, character.Name);
        Assert.InRange(Height(character), 2.3f, 2.6f);
        Scenes.First<CharacterEditorMenu>()!.Initialize(character.Type, name);
        room.Play("wait 0.5, expect visible PeopleEditor/Sheet/Paper, key Escape, wait 0.5");
        // Deleting must also remove the picture files, or the character could come back at the
        // next start.
        character.Delete();
        Assert.Empty(Directory.GetFiles(DataFolder.Resolve("SavedPictures")));
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// The viewfinder shows a mirror image, in which the arms have changed sides. The album shows the photo as it is.
    /// </summary>
    [Theory]
    [InlineData("Camera", "workshop/editor/part-arm-right")]
    [InlineData("Pictures", "workshop/editor/part-arm-left")]
    public void The_title_shows_the_correct_arm_for_the_mirrored_camera_and_for_the_album(string device, string sign)
    {
        using var room = new Playroom("Serialized_Home", Playroom.GameContent);
        PhotoStudio.Enter(room);
        // Only one device gets a photo, unlike in Open, because the expected sign depends on the
        // device.
        PhotoStudio.Show(device, "person-medium.png");
        room.Play("tap Everybody, wait 0.7, tap New, wait 0.7, tap JumpingJack, wait 0.8");
        // Skips Head, Top and Pants, so the sign then shows the fourth part, an arm.
        for (var part = 0; part < 3; part++) room.Play("tap NextPart, wait 0.8");

        var title = Assert.Single(Scenes.All<TitleSign>(), static title => title.Object.IsActive);
        Assert.Equal(sign, title.Object.AllBelow<Image>().Single(static image => image.Name == "Icon").Picture!.Key);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Each_mask_window_is_shown_once_and_the_last_one_completes_the_character()
    {
        using var room = Open();
        // Both events write to the same list, so the final check also covers their order: nine
        // part names, then the result.
        var received = new List<string>();
        MultipleImageMaskCreator.OnMultiplePhotosTriggeredEvent += received.Add;
        MultipleImageMaskCreator.OnMasksFinishedEvent += isFinished => received.Add($"{isFinished}");
        var maker = Scenes.First<MultipleImageMaskCreator>()!;
        maker.SetupMultipleImagePickerMode();
        room.Play("""
            wait 0.8, expect visible ForPeople, expect gone ForPeople/Sizes
            tap AlbumFrame/Sheet/Take, wait 0.5, tap Done, wait 0.8, expect visible ForPeople
            """);
        // Part 0 was photographed above. The other eight are skipped, and the last skip finishes
        // the character, for which one photo is enough.
        for (var part = 1; part < 9; part++)
        {
            maker.SkipTest();
            room.Run(0.2);
        }

        Assert.Equal(["Head", "Top", "Pants", "ArmLeft", "ArmRight", "LegLeft", "LegRight", "ShoeLeft", "ShoeRight", "True"], received);
        Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.MultiCharacter);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Only_the_chosen_mask_window_is_shown_and_can_be_highlighted_or_hidden()
    {
        Directory.CreateDirectory(Path.Combine(folder, "scenes"));
        // Each mask type has its own object with a window below it. Choice lies beside them and
        // has an image too, so the search for the visible window must leave it out.
        File.WriteAllText(Path.Combine(folder, "scenes", "Windows.json"), """
            { "#Album": {
                "Canvas": {},
                "MaskHandler": {
                  "hexHightLightColor": "#FF0000",
                  "maskDataList": [{ "mask": "Character", "maskGameObject": "#Person" }, { "mask": "Edible", "maskGameObject": "#Food" }]
                },
                "#Person": { "#Window": { "Image": {} } }, "#Food": { "#Window": { "Image": {} } },
                "#Choice": {
                  "Image": {}, "Button": {}, "MaskPickerButton": { "displayText": "#Name", "displayImage": "#" }, "#Name": { "Label": {} }
                }
            } }
            """);
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Windows", ContentFolders = [folder] });
        game.RunFrame();
        var windows = Scenes.First<MaskHandler>()!;
        // Returns null if no window is shown. SingleOrDefault throws if there are two, so each
        // call also checks that the windows exclude one another.
        Image? FindVisibleImage() =>
            windows.Object.Children.Where(static child => child.Name != "Choice").Select(static child => child.FindBelow<Image>())
                .SingleOrDefault(static image => image is not null);

        windows.Initialize();
        windows.SetMask(MaskHandler.Masks.Edible);
        windows.SetMask(MaskHandler.Masks.Holdable); // there is no window for this type, so the last one stays
        // The image belongs to Window, whose parent tells which mask it is.
        Assert.Equal("Food", FindVisibleImage()!.Object.Parent!.Name);
        windows.ToggleMaskAsSelected();
        Assert.Equal(new Color(1, 0, 0), FindVisibleImage()!.Tint);
        windows.ToggleMask();
        Assert.Null(FindVisibleImage());
        // Initializing again must undo both the highlight and the hiding, so the window is back in
        // white.
        windows.Initialize();
        windows.SetMask(MaskHandler.Masks.Edible);
        Assert.Equal(Color.White, FindVisibleImage()!.Tint);

        var chosen = new List<string>();
        var choice = Scenes.First<MaskPickerButton>()!;
        choice.OnButtonClickedEvent += chosen.Add;
        // Drawing the button a second time must replace the first name. Two taps then report Dog
        // only once, so neither the second Draw nor the second tap may add another report.
        choice.Draw("Cat", Picture.FromPixels(1, 1, [new Pixel(1, 2, 3)]));
        choice.Draw("Dog", Picture.FromPixels(1, 1, [new Pixel(1, 2, 3)]));
        for (var tap = 0; tap < 2; tap++) choice.Get<Button>()!.Click();
        Assert.Equal(["Dog"], chosen);
    }

    /// <summary>
    /// Gives both devices the same photo, so a test can use the camera or the album.
    /// </summary>
    private static Playroom Open()
    {
        var room = new Playroom("Serialized_Home", Playroom.GameContent);
        PhotoStudio.Enter(room);
        foreach (var device in (string[])["Camera", "Pictures"]) PhotoStudio.Show(device, "person-medium.png");
        return room;
    }

    private static List<DIYObject> FindPuppets() =>
        Scenes.All<DIYObject>().FindAll(static item => item.Type == DiyObjectType.SingleCharacterMask);

    /// <summary>
    /// The puppet's one picture is its face sprite, so the height of that sprite is the height of
    /// the character.
    /// </summary>
    private static float Height(DIYObject character) => character.Get<CreateCharacterFromImages>()!.FaceSprite.Bounds.Size.Y;
}
