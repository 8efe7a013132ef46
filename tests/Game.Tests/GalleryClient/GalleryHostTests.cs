/*
 * Starts whole games and talks to their built-in gallery as the game's own client does. The tests
 * send a Request, run the game until the reply is done and read the items with GetItems. Trouble
 * is caused from outside: by a proxy, by a ruined file, or by an action that RunAfterFirstUpload
 * places in the middle of the initial filling. The proxy and the activity listener apply to the
 * whole process, so they are undone when their test is finished with them.
 */
using System.Diagnostics;
using Backend.Records;
using Engine.Objects;
using Engine.Platform;
using Game.Gallery;
using Game.GalleryClient;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Microsoft.Data.Sqlite;
using WebProxy = System.Net.WebProxy;

namespace Game.Tests.GalleryClient;

/// <summary>Tests the gallery inside the game, which is used if nobody has set up another.</summary>
public sealed class GalleryHostTests
{
    private const string Page = "Small/5/0";
    /// <summary>
    /// Asks for a page large enough to tell a filled gallery from one that holds only the first
    /// upload.
    /// </summary>
    private const string Everything = "100/0";

    [Fact]
    public void An_object_downloaded_from_a_new_gallery_is_available_after_a_restart()
    {
        using var game = new Playroom(new GameOptions
        {
            Scene = "Serialized_DIY_House_EmptyHouse", ContentFolders = [Playroom.GameContent]
        });
        game.WaitForRoom();
        var request = Request(Page);
        game.RunUntil(() => request.Reply.IsDone);
        var card = GetItems(request)[0];
        var isDownloaded = false;
        // Subscribed before the download starts, so its end can't be missed. A failed download
        // leaves the flag false and doesn't end the wait below.
        DIYObjectDownloader.OnDownloadEndedEvent += end => isDownloaded = !end.IsError;
        Scenes.First<SaveDownloadedObjects>()!.StartDownload(card.diy_object_id, card.display_name);
        game.RunUntil(() => isDownloaded);
        game.Run(0.5);
        var cell = Assert.Single(ObjectPicker.ObjectInstance!.GetButtons(ObjectPickerRoom.DIY, ObjectType.Object));
        Assert.Equal(card.display_name, cell.DisplayName);
        game.Restart();
        game.Run(0.5);
        // The name was read before the restart, so the object can be found here only if the
        // restarted game still knows it under that name.
        Assert.NotNull(DiyCreatorList.Create(DiyObjectType.Draggable, cell.Name));
        Assert.Empty(game.Problems);
    }

    /// <summary>Many schools have a proxy, which can't reach the gallery on this computer.</summary>
    [Fact]
    public void The_local_gallery_can_be_reached_despite_an_internet_proxy()
    {
        // The default proxy is shared by the process. It is replaced before the game starts and
        // put back in the finally block, after the game has been disposed of.
        var previousProxy = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
        try
        {
            using var game = Begin();
            var request = Request(Page);
            game.RunUntil(() => request.Reply.IsDone);
            Assert.NotEmpty(GetItems(request));
        }
        finally { HttpClient.DefaultProxy = previousProxy; }
    }

    /// <summary>The damaged file is kept for adults. The next visit finds a new gallery that isn't empty.</summary>
    [Fact]
    public void A_damaged_gallery_database_is_kept_and_replaced_by_a_new_one()
    {
        using var game = Begin();
        var folder = Directory.CreateDirectory(Path.Combine(game.DataFolder, "Gallery")).FullName;
        // SQLite recognises its files by their header, so these 12,000 characters of text are
        // refused as a database. They have to be in place before the first visit, which is the one
        // expected to fail.
        File.WriteAllText(Path.Combine(folder, "gallery.db"), string.Concat(Enumerable.Repeat("no database ", 1000)));
        Assert.False(Visit().Reply.Result!.IsSuccess);
        Assert.NotEmpty(GetItems(Visit()));
        Assert.True(File.Exists(Path.Combine(folder, "gallery.db.damaged")));

        WebRequest Visit()
        {
            var request = Request(Page);
            game.RunUntil(() => request.Reply.IsDone);
            game.RunFrame();
            return request;
        }
    }

    [Fact]
    public void A_gallery_whose_initial_filling_was_interrupted_is_filled_at_the_next_start()
    {
        var after = Directory.CreateTempSubdirectory("gallery");
        var copy = after.CreateSubdirectory("Gallery").FullName;
        using (var game = Begin())
        {
            var gallery = Path.Combine(game.DataFolder, "Gallery");
            // The server waits during the copying, so the copy shows the folder as it was after
            // one stored upload, as if the game had stopped there. All files are taken, because
            // SQLite may keep data in files beside the database.
            using var copying = RunAfterFirstUpload(() =>
            {
                foreach (var file in Directory.GetFiles(gallery)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            });
            var request = Request(Page);
            game.RunUntil(() => request.Reply.IsDone);
        }
        // Proves that the action ran. Without a second upload there would be no copy, and the
        // restarted game would simply fill a new gallery.
        Assert.True(File.Exists(Path.Combine(copy, "gallery.db")));
        using (var restarted = Begin(after.FullName))
        {
            var request = Request(Everything);
            restarted.RunUntil(() => request.Reply.IsDone);
            // The copy holds a single upload, so at least 40 items show that the filling was done
            // again and not taken for complete.
            Assert.InRange(GetItems(request).Count, 40, 100);
        }
        after.Delete(recursive: true);
    }

    /// <summary>A disk may become full after the first items.</summary>
    [Fact]
    public void A_gallery_that_fails_to_save_its_initial_items_is_filled_at_the_next_request()
    {
        using var game = Begin();
        var file = Path.Combine(game.DataFolder, "Gallery", "gallery.db");
        using (RunAfterFirstUpload(BreakDatabase))
        {
            var failing = Request(Everything);
            game.RunUntil(() => failing.Reply.IsDone);
            Assert.False(failing.Reply.Result!.IsSuccess);
        }
        // A database left behind with only some of its items could pass for a filled one at the
        // next request.
        Assert.False(File.Exists(file));
        game.RunFrame();

        var request = Request(Everything);
        game.RunUntil(() => request.Reply.IsDone);
        Assert.InRange(GetItems(request).Count, 40, 100);

        void BreakDatabase()
        {
            // Without pooling, the connection lets go of the file when it is disposed of. A pooled
            // one would keep it open, which can prevent its deletion.
            using var database = new SqliteConnection($"Data Source={file};Pooling=False");
            database.Open();
            using var command = database.CreateCommand();
            // The first upload is already stored. The second finds no table and fails, and the
            // filling with it.
            command.CommandText = "drop table items";
            command.ExecuteNonQuery();
        }
    }

    /// <summary>
    /// Runs an action while a new gallery is being filled: when the server has stored the first upload and receives the second.
    /// The server waits for the action.
    /// </summary>
    private static ActivityListener RunAfterFirstUpload(Action action)
    {
        var requests = 0;
        // ActivityStarted is called only for activities that get sampled, hence the Sample
        // callback. It runs within the request that starts the activity, which is why that request
        // is held up until the action returns.
        var listener = new ActivityListener
        {
            ShouldListenTo = static source => source.Name == "Microsoft.AspNetCore",
            Sample = static (ref _) => ActivitySamplingResult.PropagationData,
            ActivityStarted = _ =>
            {
                // The count begins when the listener is added, so it has to be added before the
                // request that sets off the filling. Later requests count 3, 4 and so on and don't
                // repeat the action.
                if (++requests == 2) action();
            },
        };
        ActivitySource.AddActivityListener(listener);
        return listener;
    }

    /// <summary>
    /// A given folder lets a game start with data prepared by a test, such as the copied gallery.
    /// </summary>
    private static HeadlessGame Begin(string? data = null) => new(
        new DollsHouse(), new GameOptions { DataFolder = data, ContentFolders = [Playroom.GameContent] });

    private static WebRequest Request(string page) => new($"{GalleryHost.Scheme}objects/Objects/{page}", GalleryHost.Authorization);

    /// <summary>
    /// Call it only when the reply is done, since the result is taken to be present.
    /// </summary>
    private static List<Backend.Records.Gallery> GetItems(WebRequest request) =>
        JsonText.Read<GalleryInfo>(request.Reply.Result!.Text)!.data;
}
