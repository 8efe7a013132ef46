/*
 * Plays the album of the player's own scenes through the whole game and compares the screen with
 * the files that are left. A test first writes save files or settings into the data folder, then
 * has the `FullGame` carry out a script of steps, and finally reads titles, pictures or settings.
 * The order matters, since the album lists the files that exist when it opens. Names carry much of
 * the weight: one scene name determines its save file, its pictures and its settings, so the tests
 * check which names collide, which survive renaming and what deletion takes away.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Guided;
using Game.Tests.App;
using Game.UserScenes;

namespace Game.Tests.UserScenes;

/// <summary>Tests the list of the player's own scenes on the map.</summary>
public sealed class SceneLibraryTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case plays its own
    /// game and disposes of it afterwards.
    /// </summary>
    private readonly FullGame town = new();
    private readonly TestClock clock = new();

    public void Dispose() => town.Dispose();

    [Fact]
    public void Own_scenes_are_listed_from_their_save_files_last_played_first()
    {
        // The files are written in another order than the expected one, so only sorting by last
        // access can give House (1 day), Castle (2) and My Farm (3).
        CreateSaveFile("diy_Castle_gameData", daysAgo: 2);
        CreateSaveFile("diy_House_gameData", daysAgo: 1); // a scene that its player called House
        CreateSaveFile("diy_My Farm_gameData", daysAgo: 3);
        CreateSaveFile("diy_House_House_EmptyHouse_gameData", daysAgo: 0); // one of the player's houses, which are on the map instead
        CreateSaveFile("DIY_Scene_gameData", daysAgo: 0); // has no name
        CreateSaveFile("diy_Picnic_gameData", daysAgo: 0); // came with the game
        town.Play("scene Main, tap ToScenes, wait 0.5");
        Assert.Equal(["House", "Castle", "My Farm"], GetTitles());
    }

    [Theory]
    [InlineData("", true)] // the field begins with a free name
    [InlineData("My Place 1", false)]
    [InlineData("My_House", false)]
    [InlineData("cASTLE", false)]
    [InlineData("picnic", false)]
    [InlineData("Castle 2", true)]
    [InlineData("castlei", false)] // an older picture of the castle has this file name
    [InlineData("Tower I", false)]
    [InlineData("Tower III", false)]
    [InlineData("Tower IV", true)]
    public void A_new_scene_accepts_only_a_name_that_is_free(string name, bool isFree)
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        CreateSaveFile("diy_Tower II_gameData", daysAgo: 0);
        CreateSaveFile("diy_My Place 1_gameData", daysAgo: 0);
        town.Play("scene Main, tap ToScenes, wait 0.5, tap New, wait 0.7");
        // Nothing is typed for the empty name, so this case judges the name that the field already
        // holds. That name can't be "My Place 1", which is taken here.
        if (name != "") town.Play($"type \"{name}\"");
        town.Game.Run(0.1);
        Assert.Equal(isFree, FullGame.Get<Button>("Submit").Interactable);
    }

    /// <summary>Many file systems ignore upper and lower case, so both scenes would have the same file.</summary>
    [Theory]
    [InlineData("picnic", true)]
    [InlineData("picnics", false)]
    public void Names_of_built_in_scenes_are_taken_in_upper_and_lower_case(string name, bool isTaken)
    {
        // No save file is created, so a name can only be taken by a scene that came with the game.
        // "picnics" shows that the whole name must match, not just its beginning.
        town.Play("scene Main");
        Assert.Equal(isTaken, DIYSceneCoordinator.IsTaken(name));
    }

    [Fact]
    public void A_renamed_scene_keeps_its_save_file()
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        town.Play("scene Main, tap ToScenes, wait 0.5, tap Rename, wait 0.7, type \"Castle of Ann\", tap Submit, wait 0.3");
        Assert.Equal(["Castle of Ann"], GetTitles());
        // Renaming changes only the title. The file name stays the identity of the scene, so
        // progress, pictures and settings that are stored under "diy_Castle" still belong to it.
        Assert.True(File.Exists(DataFolder.Resolve("diy_Castle_gameData")));
        town.Restart();
        // After the restart the renamed card must still lead to the old file name, so the link
        // between the two can't live in memory alone.
        town.Play("scene Main, tap ToScenes, wait 0.5, tap OwnSceneCard, expect scene Serialized_DIY_Scene");
        Assert.Equal("diy_Castle", DIYSceneCoordinator.CurrentDiySceneName);
    }

    [Fact]
    public void Deleting_a_scene_deletes_its_save_file_pictures_and_settings()
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        town.Play("""
            scene Main, tap ToScenes, wait 0.5, tap OwnSceneCard
            expect scene Serialized_DIY_Scene, wait 0.5, tap Yes, wait 0.3, tap Home
            expect scene Main
            """);
        // This proves that playing the scene has left pictures. Without it, the empty list after
        // the deletion would prove nothing.
        Assert.Equal(["diy_Castle.png", "diy_Castle_s.png"], GetPictureFiles());
        town.Play("wait 0.5, tap Delete, wait 0.7, tap Yes, wait 0.3");
        Assert.Empty(GetTitles());
        Assert.Empty(GetPictureFiles());
        Assert.False(File.Exists(DataFolder.Resolve("diy_Castle_gameData")));
        Assert.False(Settings.Has("CUSTOMISED:diy_Castle"));
    }

    /// <summary>The garlands are gone with everything else, so the tutorial has to ask for them again.</summary>
    [Fact]
    public void Resetting_the_party_scene_also_resets_its_tutorial()
    {
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Bunting);
        Settings.SetFlag("placed_first_bunting", true);
        Settings.SetFlag("placed_second_bunting", true);
        // With the tutorial completed and both flags set, Wish stays away. When it is visible at
        // the end, the reset must have caused it.
        town.Play("scene Serialized_DIY_Birthday_Scene, wait 0.5, expect gone Wish");
        town.Play("""
            scene Main, tap ToScenes, wait 0.7, tap Album/Party, expect scene Serialized_DIY_Birthday_Scene
            wait 0.5, tap Home, expect scene Main, wait 0.5, tap ToScenes, wait 0.7
            """);
        town.Play("tap Party/Reset, wait 0.7, tap Yes, wait 0.5");
        Assert.NotEmpty(GetPictureFiles()); // kept until there is a new picture
        town.Play("tap Yes, wait 0.5, tap Album/Party, expect scene Serialized_DIY_Birthday_Scene, wait 0.5, expect visible Wish");
    }

    /// <summary>This does the same as the scene's own button.</summary>
    [Fact]
    public void Content_can_open_the_upload_dialog_for_the_scene_played_last()
    {
        // Castle was accessed later than Farm, so its card comes first and is the one tapped. Farm
        // is there so that the message could name the wrong scene.
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        CreateSaveFile("diy_Farm_gameData", daysAgo: 1);
        town.Play("""
            scene Main, tap ToScenes, wait 0.5, tap OwnSceneCard, expect scene Serialized_DIY_Scene
            wait 0.5, tap Yes, wait 0.3, tap Home, expect scene Main, wait 0.5
            """);
        // Despite its name, this call is what opens the upload dialog.
        Scenes.First<DIYSceneCoordinator>()!.LogCurrentSceneName();
        // The dialog opens with a delay: its sheet must still be absent after 0.3 seconds and be
        // there one second after the call.
        town.Play("wait 0.3, expect gone GiveAway/Sheet, wait 0.7, expect visible GiveAway/Sheet");
        Assert.Contains("Castle", Scenes.Named("GiveAway")!.Child("Sheet/Panel/Message")!.Get<Label>()!.Text, StringComparison.Ordinal);
    }

    /// <summary>From then on the player can upload the first own scene.</summary>
    [Theory]
    [InlineData("scene Main, tap ToScenes")]
    [InlineData("scene Serialized_DIY_Scene, wait 0.5, tap Yes, wait 0.3, tap Home, expect scene Main")]
    public void Opening_the_album_starts_the_next_tutorial(string steps)
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        Directory.CreateDirectory(DataFolder.Resolve("SavedPictures"));
        // The album needs a picture that can be decoded, so this is a real PNG of 4 by 3 pixels,
        // hence the 12 pixels.
        File.WriteAllBytes(DataFolder.Resolve("SavedPictures/diy_Castle.png"), Picture.FromPixels(4, 3, new Pixel[12]).EncodePng());
        DIYSceneCoordinator.SetCurrentDIYSceneName("Castle", isDiyHouse: false);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.SecondPlay);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.EndDIYScene);
        // Both cases end in the open album: one taps its button, the other returns from a scene
        // with Home.
        town.Play($"{steps}, wait 1.5, expect visible Spotlight/Ring");
    }

    [Fact]
    public void The_owl_suggests_sharing_a_scene_only_if_there_is_one()
    {
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.SecondPlay);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.EndDIYScene);
        // The completed tutorials are the same as in the test above, but there is no scene to
        // share. Tapping ToRight after closing the album shows that nothing still blocks the map.
        town.Play("scene Main, tap ToScenes, wait 1.5, expect gone Owl, key Escape, wait 0.3, expect gone Album, tap ToRight");
    }

    [Fact]
    public void Creating_a_scene_during_its_tutorial_completes_the_tutorial()
    {
        // No name is typed, so the scene gets the one that the field suggests. The wait of 2
        // seconds gives the tutorial time to begin before New is tapped.
        town.Play("""
            scene Main, tap ToScenes, wait 2, tap New, wait 1
            tap NameOfScene/Sheet/Panel/Submit, expect scene Serialized_DIY_Scene
            """);
        Assert.True(TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.SecondPlay));
    }

    /// <summary>A picture taken a second after the previous one isn't saved, since it shows nothing new.</summary>
    [Fact]
    public void The_three_newest_pictures_of_a_scene_are_kept()
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        town.Play("scene Main, tap ToScenes, wait 0.5, tap OwnSceneCard, expect scene Serialized_DIY_Scene, wait 0.5, tap Yes, wait 0.3");
        // Each wall has its own shade of grey, so a picture can be recognised by it. The first
        // four are 3 seconds apart and are all saved; the black one follows after 1 second and
        // must be skipped.
        foreach (var (paint, secondsLater) in new[] { ("#202020", 3), ("#606060", 3), ("#A0A0A0", 3), ("#E0E0E0", 3), ("#000000", 1) })
        {
            // The clock advances in minutes, so the seconds are divided by 60.
            clock.Advance(secondsLater / 60.0);
            Scenes.First<BGPicker>()!.OnColorSelectedFromRandomiser(Color.Parse(paint), 1, paint, BGPicker.WALL_SECTION);
            Scenes.First<DIYSceneSerializer>()!.SaveImmediate();
            town.Game.Run(0.1);
        }
        // Reads one pixel from the middle of the last row in the array: with a width of 4, `^2` is
        // its third pixel. Dividing red by 32 turns #E0 (224) into 7, #A0 (160) into 5, #60 (96)
        // into 3 and #20 (32) into 1.
        var walls = DIYSceneSerializer.GetDisplayImageTextures("Castle")
            .Select(static picture => picture.ReadPixels()[^(picture.Width / 2)].R / 32);
        // Newest first. The 1 of the oldest wall has dropped out, and a 0 would mean that the
        // black wall was saved.
        Assert.Equal([7, 5, 3], walls);
        Assert.Equal(["diy_Castle.png", "diy_CastleI.png", "diy_CastleII.png", "diy_Castle_s.png"], GetPictureFiles());
    }

    /// <summary>A folder with the name of the temporary file makes writing the picture fail, as a full disk does.</summary>
    [Fact]
    public void A_picture_that_cannot_be_saved_shows_a_notice_and_play_continues()
    {
        CreateSaveFile("diy_Castle_gameData", daysAgo: 0);
        var blockingFolder = Directory.CreateDirectory(DataFolder.Resolve("SavedPictures/.diy_Castle.png.new"));
        town.Play("""
            scene Main, tap ToScenes, wait 0.5, tap OwnSceneCard, expect scene Serialized_DIY_Scene, wait 0.5, tap Yes, wait 1
            expect visible Notice/Dialog, tap Notice/Dialog/Sheet/Panel/Yes, wait 0.5, tap Home, expect scene Main
            """);
        // The folder has to go before the restart, because the missing picture can only be written
        // once its temporary name is free. The list below then shows that the restart made up for
        // the failed attempt.
        blockingFolder.Delete();
        town.Restart();
        Assert.Equal(["diy_Castle.png", "diy_Castle_s.png"], GetPictureFiles());
    }

    /// <summary>An older picture of "Castle I" has the same file name as the newest of "Castle II".</summary>
    [Fact]
    public void Scenes_named_Castle_I_and_Castle_II_keep_separate_pictures()
    {
        foreach (var name in (string[])["Castle II", "Castle I"]) CreateSaveFile($"diy_{name}_gameData", daysAgo: 0);
        Photograph("Castle II");
        var newest = DataFolder.Resolve("SavedPictures/diy_Castle II.png");
        var before = File.ReadAllBytes(newest);
        // Three visits would be enough to fill the newest and both older pictures of "Castle I",
        // the first of which would overwrite "diy_Castle II.png".
        for (var visit = 0; visit < 3; visit++) Photograph("Castle I");
        Assert.Equal(before, File.ReadAllBytes(newest));
        // Only the newest picture is kept for "Castle I", since the older ones would need names
        // that belong to "Castle II".
        Assert.Single(DIYSceneSerializer.GetDisplayImageTextures("Castle I"));
        DIYSceneSerializer.RemoveSceneImages("Castle I");
        Assert.Equal(["diy_Castle II.png", "diy_Castle II_s.png"], GetPictureFiles());

        void Photograph(string name)
        {
            // A full minute passes before each picture, so none is skipped for following the
            // previous one too soon.
            clock.Advance(1);
            // The name must be set before the scene loads, because the scene takes its save file
            // and picture names from it.
            DIYSceneCoordinator.SetCurrentDIYSceneName(name, isDiyHouse: false);
            town.Play("scene Serialized_DIY_Scene, wait 0.5");
            Scenes.First<BGPicker>()!
                .OnColorSelectedFromRandomiser(Color.White, 1, name == "Castle I" ? "#202020" : "#E0E0E0", BGPicker.WALL_SECTION);
            Scenes.First<DIYSceneSerializer>()!.SaveImmediate();
            town.Game.Run(0.1);
        }
    }

    /// <summary>
    /// An empty file is enough to be listed. The access time is set after writing, since the file
    /// must exist by then, and it decides the order in the album.
    /// </summary>
    private static void CreateSaveFile(string file, int daysAgo)
    {
        var path = DataFolder.Resolve(file);
        File.WriteAllBytes(path, []);
        File.SetLastAccessTimeUtc(path, DateTime.UtcNow.AddDays(-daysAgo));
    }

    private static IEnumerable<string> GetTitles() =>
        Scenes.All<DIYSceneMenuButton>().Select(static tile => tile.Object.FindBelow<Label>()!.Text);

    /// <summary>
    /// Ordinal order puts "." before "I" and "I" before "_", which gives the order of the expected
    /// lists. `GetFiles` leaves out folders and throws if SavedPictures doesn't exist, so a picture
    /// must have been taken before.
    /// </summary>
    private static IEnumerable<string?> GetPictureFiles() =>
        Directory.GetFiles(DataFolder.Resolve("SavedPictures")).Select(Path.GetFileName).Order(StringComparer.Ordinal);
}
