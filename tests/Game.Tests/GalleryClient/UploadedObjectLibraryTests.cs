/*
 * Checks what UploadedObjectLibrary remembers about uploaded, downloaded, liked and played
 * objects, mostly across a simulated restart. The library is called through static methods, so the
 * constructor initializes it once the game exists, and Restart repeats that pair in the same
 * order. A typical test adds entries, restarts and compares several answers in one tuple. States
 * are compared as the strings "uploaded", "downloaded" and "update".
 */
using Engine.Storage;
using Game.GalleryClient;
using Game.Tests.App;

namespace Game.Tests.GalleryClient;

public sealed class UploadedObjectLibraryTests : IDisposable
{
    private readonly SmallGame game = new("""{ "extends": "stage" }""");

    public UploadedObjectLibraryTests() => UploadedObjectLibrary.Initialize();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Uploads_and_downloads_are_still_known_after_a_restart()
    {
        // A null state stands for a new upload: Robot, which isn't touched again, reads "uploaded"
        // below.
        UploadedObjectLibrary.AddToLibrary("diy_Castle", "42", null, isScene: true);
        UploadedObjectLibrary.AddToLibrary("diy_Moon", "7", "downloaded", isScene: true);
        UploadedObjectLibrary.AddToLibrary("Robot", "42", null, isScene: false);
        // Removing an entry doesn't forget it. The uploaded castle turns to "update", while the
        // downloaded moon stays "downloaded".
        UploadedObjectLibrary.RemoveFromLibrary("diy_Castle", isScene: true);
        UploadedObjectLibrary.RemoveFromLibrary("diy_Moon", isScene: true);
        Restart();
        Assert.Equal(
            ("update", "downloaded", "uploaded"),
            (State("diy_Castle"), State("diy_Moon"), UploadedObjectLibrary.GetState("Robot", isScene: false)));
        // A scene and an object share the online ID 42, so a lookup that ignored isScene would mix
        // up the castle and the robot.
        Assert.Equal(
            ("diy_Castle", "Robot"),
            (UploadedObjectLibrary.GetInGameID("42", isScene: true), UploadedObjectLibrary.GetInGameID("42", isScene: false)));
        Assert.True(UploadedObjectLibrary.CheckIsDownloadedForDIYScenesMenu("diy_Moon"));
        // Deleting goes further than removing: the castle is no longer known as uploaded, nor
        // scene 42 as downloaded. Object 42 has to survive, though its ID is the same.
        UploadedObjectLibrary.DeleteFromLibrary("diy_Castle", isScene: true);
        Restart();
        Assert.Equal(
            (false, false, true),
            (UploadedObjectLibrary.IsUploaded("diy_Castle", true), UploadedObjectLibrary.IsDownloaded("42", true),
                UploadedObjectLibrary.IsDownloaded("42", false)));
    }

    [Fact]
    public void Renamed_and_repeated_uploads_keep_their_state_after_a_restart()
    {
        UploadedObjectLibrary.AddToLibrary("diy_Castle", "42", null, isScene: true);
        // The state is asked for under the first name afterwards, and the rename alone has to turn
        // the upload into "update".
        UploadedObjectLibrary.SetInGameID("diy_Castle", "Palace", isScene: true);
        Restart();
        Assert.Equal("update", State("diy_Castle"));

        UploadedObjectLibrary.AddToLibrary("Robot", "1", null, isScene: false);
        UploadedObjectLibrary.RemoveFromLibrary("Robot", isScene: false);
        // Adding the same pair again has to replace the state that the removal left behind, so the
        // result is "uploaded" and not "update".
        UploadedObjectLibrary.AddToLibrary("Robot", "1", null, isScene: false);
        Restart();
        Assert.Equal("uploaded", UploadedObjectLibrary.GetState("Robot", isScene: false));
    }

    [Fact]
    public void A_renamed_download_is_not_marked_as_changed()
    {
        UploadedObjectLibrary.AddToLibrary("Robot", "1", "downloaded", isScene: false);
        UploadedObjectLibrary.SetInGameID("Robot", "Robbie", isScene: false);
        Assert.Equal("downloaded", UploadedObjectLibrary.GetState("Robot", isScene: false));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Objects_count_as_uploaded_only_in_the_gallery_that_has_them(bool isScene)
    {
        UploadedObjectLibrary.HandleGalleryIdentity("first");
        UploadedObjectLibrary.AddToLibrary("Robot", "42", null, isScene);
        // The entry made under "first" has to be kept while "second" is current, since going back
        // must give "uploaded" again without a new upload.
        UploadedObjectLibrary.HandleGalleryIdentity("second");
        Assert.Equal("update", UploadedObjectLibrary.GetState("Robot", isScene));
        UploadedObjectLibrary.HandleGalleryIdentity("first");
        Assert.Equal("uploaded", UploadedObjectLibrary.GetState("Robot", isScene));
    }

    [Fact]
    public void Each_liked_scene_keeps_its_like_count_after_a_restart()
    {
        foreach (var (scene, likes) in new[] { ("A", 3L), ("B", 5L), ("C", 3L) }) UploadedObjectLibrary.AddLikedScene(scene, likes);
        // C has the same count as A. If the first matching count were removed instead of C's own,
        // the counts 3, 5, 3 would become 5, 3 and A would read 5. A scene that isn't liked gives
        // -1.
        UploadedObjectLibrary.RemoveLikedScene("C");
        Restart();
        Assert.Equal(
            (3L, 5L, -1L),
            (UploadedObjectLibrary.IsSceneLiked("A"), UploadedObjectLibrary.IsSceneLiked("B"), UploadedObjectLibrary.IsSceneLiked("C")));
    }

    [Fact]
    public void Damaged_library_files_do_not_affect_valid_entries_or_other_files()
    {
        UploadedObjectLibrary.AddPlayedScene("A");
        // Combines a null entry, a null name, a null online ID and a null list. An exception while
        // reading them would end the test before its assertions.
        File.WriteAllText(DataFolder.Resolve("UploadedObjectData"), """
            {
              "uploadedObjectsData": [null, { "inGameID": null }, { "inGameID": "Cup", "onlineID": null }],
              "uploadedScenesData": null
            }
            """);
        // There are two scenes but one count: A is paired with 4, while B has none and must read
        // as not liked, -1.
        File.WriteAllText(DataFolder.Resolve("liked-scenes.json"), """{ "likedScenesKey": ["A", "B"], "likeCountValue": [4] }""");
        // This isn't complete JSON, so the download count of A is unknown, -1. The played scene A
        // must be remembered all the same.
        File.WriteAllText(DataFolder.Resolve("downloaded-scenes-count-list.json"), "{");
        Restart();
        Assert.Equal(
            (4L, -1L, -1L, true),
            (UploadedObjectLibrary.IsSceneLiked("A"), UploadedObjectLibrary.IsSceneLiked("B"), UploadedObjectLibrary.GetDownloadCount("A"),
                UploadedObjectLibrary.IsPlayedOnce("A")));
    }

    private static string? State(string scene) => UploadedObjectLibrary.GetState(scene, isScene: true);

    private void Restart()
    {
        game.Restart();
        UploadedObjectLibrary.Initialize();
    }
}
