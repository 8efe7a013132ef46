/*
 * Plays the gallery's pages in a game without a window, against a gallery server that runs beside
 * it. Most tests fill the gallery with Upload or UploadScene, start the game with Begin and steer
 * it by short scripts of taps and waits. They then look at Cards, at the server's lists or at the
 * player's folder. A lost connection is played by disposing of Server and, where it returns,
 * calling Open with the same address. Restart shows what was kept on the device. Tests that need
 * unusual answers start a server of their own.
 */
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.App.Storing;
using Game.Gallery;
using Game.GalleryClient;
using Game.Guided;
using Game.Picker;
using Game.Places.Saving;
using Game.UserScenes;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Trellum.UI;

namespace Game.Tests.Gallery;

/// <summary>Tests the pages on which a player looks for toys that others have uploaded.</summary>
public sealed class GalleryScreenTests : GalleryTests
{
    /// <summary>
    /// The last wait gives the first page time to arrive. Tests add further steps after a comma, or
    /// end the game here to leave a filled cache behind.
    /// </summary>
    private const string OpenGallery = "scene Main, tap ToScenes, wait 1, tap ToGallery, wait 1.5";

    [Fact]
    public async Task A_toy_downloaded_from_the_gallery_is_saved_on_the_device()
    {
        // Two kinds are uploaded, but the page that opens first must show only the robot, since
        // food has a tab of its own.
        await Upload("Robot", "Objects", "Small");
        await Upload("Apple", "Objects", "Food");
        using var game = Begin();
        game.Play(OpenGallery);
        Assert.Equal("Robot", Assert.Single(Cards).ShownName);
        game.Play("tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get");
        // The card gets its local key when the toy has been saved, so this waits for the download
        // itself and not for a guessed time.
        game.RunUntil(() => Cards.Single().LocalKey == "Robot");
        // No place is open in which the toy could appear.
        game.Play("wait 0.5, tap Thing/Sheet/Panel/Play, wait 0.5, expect gone Thing/Sheet, expect visible Gallery");
        Assert.Single(Directory.GetFiles(Path.Combine(Folder, "child", "SavedPictures"), "Draggable*Robot*"));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task The_catalogue_shows_a_toy_downloaded_while_a_place_is_open()
    {
        await Upload("Robot", "Objects", "Small");
        using var game = Begin();
        // The catalogue is opened before the gallery, so it already has its cells when the toy
        // arrives and must add one.
        game.Play("""
            scene Serialized_DIY_Scene, wait 1, tap Things, wait 1, tap ToGallery, wait 1
            tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get, wait 1
            """);
        // The first Escape closes only the toy's sheet, and the second one closes the gallery.
        game.Play("key Escape, wait 0.3, expect gone Thing/Sheet, key Escape, wait 0.3, expect gone Gallery");
        Assert.Equal("Robot", Scenes.All<DIYSpawnButton>().Single(static cell => cell.Object.IsActive).uploadedName);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task A_downloaded_house_can_be_played_in_and_then_liked()
    {
        await UploadScene("Castle", Thumbnail);
        using var game = Begin();
        game.Play("""
            scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1
            tap SharedSceneCard, wait 0.7, tap SharedScene/Sheet/Panel/Get, wait 1
            """);
        game.Play("tap SharedScene/Sheet/Panel/Play, expect scene Serialized_DIY_Scene, wait 1, key Escape, expect scene Main, wait 1");
        game.Play("wait 2, expect visible Fox");
        // The card shows a picture that this game has taken, not the small one that came with the house.
        Assert.Equal((320, 240), (Cards.Single().Picture!.Width, Cards.Single().Picture!.Height));
        for (var tap = 0; tap < 5; tap++) game.Play("tap Heart"); // children can't stop tapping
        game.Run(1);
        var scene = Assert.Single(await ListScenes());
        // Five quick taps must count as one like, and one download as one download. The gallery
        // sends both numbers as text.
        Assert.Equal(("1", "1"), (scene.likes, scene.downloads));
        // From here on the gallery is gone, so the next tap on the heart can't be delivered.
        await Server.DisposeAsync();
        game.Play("tap Heart, wait 1");
        Assert.Equal(1, UploadedObjectLibrary.IsSceneLiked(scene.scene_id)); // the change has never reached the gallery
        game.Play("tap Tabs/GalleryTab, wait 0.3, tap SharedScenesTab, wait 1");
        Assert.Single(Cards); // the house is on this device, so it can still be played in
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task A_failed_house_download_can_be_retried_and_the_house_deleted()
    {
        await UploadScene("Castle", Thumbnail);
        // Kept before the server is closed, because the second one has to listen where the game is
        // already looking.
        var address = Server.Address;
        using var game = Begin();
        game.Play("scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1, tap SharedSceneCard, wait 0.7");
        await Server.DisposeAsync();
        game.Play("tap SharedScene/Sheet/Panel/Get, wait 1");
        await Open(address);
        game.Play("tap SharedScene/Sheet/Panel/Lost, wait 1, tap SharedScene/Sheet/Panel/Close, wait 0.5");
        // The download counts once, so the failed attempt before it has left no trace in the
        // gallery.
        Assert.Equal(("Castle", "1"), (Cards.Single().SceneName, (await ListScenes()).Single().downloads));
        // A house that is on the device opens at the first tap, without the dialog that offers to
        // download it.
        game.Play("tap SharedSceneCard, expect scene Serialized_DIY_Scene, wait 1, key Escape, expect scene Main, wait 1");
        game.Play("wait 2, tap SharedSceneCard/Card/Delete, wait 1, tap ThrowAway/Sheet/Panel/Yes, wait 1");
        Assert.False(Cards.Single().IsDownloded(isScene: true));
        // Deleting removes the house from the device but not its card, so the same tap leads to
        // the download again.
        game.Play("tap SharedSceneCard, wait 1, expect visible SharedScene/Sheet/Panel/Get");
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task The_house_downloaded_last_is_shown_first_after_a_restart_too()
    {
        const string openHouses = "scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1.5";
        foreach (var name in (string[])["Castle", "Farm", "Tower"]) await UploadScene(name, Thumbnail);
        using var game = Begin();
        game.Play(openHouses);
        // Farm comes first and Castle last, so Castle must lead, then Farm. Tower follows because
        // it is never downloaded.
        foreach (var name in (string[])["Farm", "Castle"])
        {
            // The cards all have the same name in the scene, so a script couldn't choose one by
            // its house.
            Cards.Find(card => card.ShownName == name)!.Object.FindBelow<Button>()!.Click();
            game.Play("wait 0.7, tap SharedScene/Sheet/Panel/Get, wait 1, key Escape, wait 0.5");
        }
        Assert.Equal(["Castle", "Farm", "Tower"], GetShownNames());
        game.Restart();
        game.Play(openHouses);
        Assert.Equal(["Castle", "Farm", "Tower"], GetShownNames());
        Assert.Empty(game.Problems);

        // Sorts by the place among the siblings, which is the order the player sees.
        static IEnumerable<string> GetShownNames() =>
            Cards.OrderBy(static card => card.Object.SiblingIndex).Select(static card => card.ShownName);
    }

    [Fact]
    public async Task Reopening_a_gallery_page_shows_its_first_cards_and_adds_new_uploads()
    {
        for (var number = 0; number < 60; number++) await Upload($"Robot {number}", "Objects", "Small");
        using var game = Begin();
        game.Play(OpenGallery);
        for (var round = 0; round < 5; round++)
        {
            // Position zero is the end of the list, and being there makes the page fetch more.
            // Five rounds are enough for all 60.
            Scenes.First<OnlineGalleryGenerator>()!.Object.FindBelow<ScrollView>()!.NormalizedPosition = default;
            game.Run(1);
        }
        Assert.Equal(60, Cards.Count);
        // The upload happens while another tab is open, so the first page can learn of it only
        // when it is opened again.
        game.Play("tap FoodTab, wait 2");
        await Upload("Newest robot", "Objects", "Small");
        game.Play("tap ToysTab");
        // Checked before any time passes: going back must show the first cards at once, not all 60
        // and not an empty page.
        Assert.InRange(Cards.Count, 10, 20);
        game.Run(1);
        Assert.Equal("Newest robot", Cards[0].ShownName); // new toys come first
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// An adult has to agree first. If the player turns back there, nothing may be uploaded, neither now nor later. The year is asked
    /// again, too, so that a child can't accept the terms alone.
    /// </summary>
    [Fact]
    public async Task A_house_is_uploaded_only_after_an_adult_has_agreed()
    {
        using var game = Begin();
        // Marks the lesson about uploading as done, so that the script below meets only the
        // dialogs it names.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CreateStudioUploadScene);
        game.Play("""
            scene Main, tap ToScenes, wait 0.7, key Escape, wait 0.3, tap ToScenes, wait 0.7, tap New
            wait 0.7, type Castle, tap Submit, expect scene Serialized_DIY_Scene
            """);
        game.Play("""
            wait 1, tap FirstLook/Sheet/Panel/Outdoor/Card, wait 0.3
            tap FirstLook/Sheet/Panel/Yes, wait 0.7, key Escape, expect scene Main, wait 1
            """);
        // Used after each refusal, because turning back leads to the first dialog again and the
        // whole chain starts anew.
        const string askAdult = "tap GiveAway/Sheet/Panel/Yes, wait 0.7";
        // Types 1980 on the dialog's own keys.
        const string enterBirthYear = """
            tap GrownUps/Sheet/Panel/Keys/1, tap GrownUps/Sheet/Panel/Keys/9
            tap GrownUps/Sheet/Panel/Keys/8, tap GrownUps/Sheet/Panel/Keys/0, wait 1
            """;
        // Turns back twice, first when asked for the year and then at the terms, after a valid
        // year. The list must still be empty after both.
        game.Play($"""
            tap OwnSceneCard/Card/Upload, wait 1, {askAdult}, tap GrownUps/Sheet/Panel/Close, wait 0.5
            {askAdult}, {enterBirthYear}, tap Terms/Sheet/Panel/Close, wait 0.5
            """);
        Assert.Empty(await ListScenes());
        var address = Server.Address;
        // The third attempt gets all the consent it needs but finds no gallery, so the failure
        // comes after the adult's part.
        await Server.DisposeAsync();
        game.Play($"{askAdult}, {enterBirthYear}, tap Terms/Sheet/Panel/Yes, wait 1, expect visible GiveAway/Sheet/Panel/Lost");
        await Open(address);
        // Trying again after a lost connection doesn't ask the adult a second time, since the
        // consent was for this same upload.
        game.Play("tap GiveAway/Sheet/Panel/Lost, wait 1, tap GiveAway/Sheet/Panel/Done, wait 0.5, expect gone GiveAway/Sheet");
        Assert.Equal("diy_Castle", Assert.Single(await ListScenes()).display_name);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Resizing_the_window_redraws_the_place_behind_the_gallery()
    {
        using var game = Begin();
        game.Play("scene Main, tap ToScenes, wait 1, tap ToGallery, wait 1");
        // The new window is 4 to 3, and the picture behind the gallery must take on that shape or
        // it would look stretched.
        game.Resize(new(1024, 768));
        game.Run(0.2);
        var place = Scenes.Named("Place")!.Get<Image>()!.Picture!;
        // Allows a small difference, because the picture has whole pixels and its sides may be
        // rounded.
        Assert.Equal(1024f / 768, place.Size.X / place.Size.Y, 0.01f);
    }

    [Fact]
    public void An_upload_can_be_cancelled_and_can_be_retried_after_a_failure()
    {
        using var game = Begin();
        var tries = 0;
        // The uploader is called directly and the results are announced by hand, so no gallery has
        // to answer and each ending can be chosen.
        var uploader = Scenes.First<DIYObjectUploader>()!;
        uploader.ShowUploadingOverlay("Castle");
        game.Play("""
            wait 0.7, expect visible GiftOnItsWay/Sheet/Panel/Way
            tap GiftOnItsWay/Sheet/Panel/Way/Stop, wait 0.3, expect gone GiftOnItsWay/Sheet
            """);
        uploader.ShowUploadingOverlay("Castle");
        // Carries its own retry, which only counts. One tap on the sign must call it exactly once.
        DIYObjectUploader.Announce(new TransferResult("", IsError: true, Retry: () => tries++));
        game.Play("wait 0.7, tap GiftOnItsWay/Sheet/Panel/Lost");
        Assert.Equal(1, tries);
        uploader.ShowUploadingOverlay("Castle");
        DIYObjectUploader.Announce(new TransferResult("", IsError: false));
        game.Play("wait 0.6, tap GiftOnItsWay/Sheet/Panel/Play, wait 0.3, expect gone GiftOnItsWay/Sheet");
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("<html>Welcome!</html>", false)] // the login page of a hotel's network answers every request
    [InlineData("Closed tonight!{\"status\":\"Success\",\"diy_object_id\":\"7\"}", true)] // some servers write other text before the answer
    public async Task An_upload_succeeds_only_with_a_valid_answer_from_the_gallery(string answer, bool isSuccess)
    {
        // Gives the same answer to every request, whatever was asked, like a network that catches
        // all traffic.
        await using var server = await StartServer(context => context.Response.WriteAsync(answer));
        using var game = Begin();
        var isUploaded = false;
        var hasFailed = false;
        // A failure counts only if it can be retried. An error without a way to try again would
        // leave the wait below without an end.
        DIYObjectUploader.OnUploadEndedEvent += end => hasFailed = end is { IsError: true, Retry: not null };
        var uploader = Scenes.First<DIYObjectUploader>()!;
        uploader.ShowUploadingOverlay("Castle");
        uploader.InitializeUploader(
            "diy_Castle", "Castle", server.Urls.First(), "otters", "{}", shouldShowUploadingUI: true, shouldShowUploadingMessage: false,
            _ => isUploaded = true);
        // Waits for either ending, so the assertion can tell a wrong result from a slow one.
        game.RunUntil(() => isUploaded || hasFailed);
        Assert.Equal(isSuccess, isUploaded);
    }

    [Fact]
    public async Task Gallery_pages_and_downloads_can_be_retried_after_a_lost_connection()
    {
        await Upload("Robot", "Objects", "Small");
        var address = Server.Address;
        using var game = Begin();
        await Server.DisposeAsync();
        // The page fails first and the download later. Each has its own sign, and a tap on it must
        // repeat just the request that was lost.
        game.Play($"{OpenGallery}, expect visible NoConnection");
        await Open(address);
        game.Play("tap NoConnection, wait 1, expect gone NoConnection");
        Assert.Single(Cards);
        await Server.DisposeAsync();
        game.Play("tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get, wait 1");
        await Open(address);
        game.Play("tap Lost, wait 1, expect visible Thing/Sheet/Panel/Play");
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task The_gallery_can_be_closed_at_every_moment()
    {
        for (var number = 0; number < 30; number++) await Upload($"Robot {number}", "Objects", "Small");
        using var game = Begin();
        game.Play("scene Main, tap ToScenes, wait 1");
        // Closes the gallery after 0 frames, then after 1, and so on up to 39, so that each stage
        // of opening and loading is interrupted once.
        for (var frames = 0; frames < 40; frames++)
        {
            game.Play("tap ToGallery");
            // The gallery doesn't exist yet right after the tap. Without this wait, the loop below
            // would find nothing to close.
            game.RunUntil(static () => Scenes.First<OnlineGallerySceneNavigator>() is not null);
            for (var frame = 0; frame < frames; frame++)
            {
                game.RunFrame();
                // Rounds of more than 12 frames also open a toy, and those of more than 20 start
                // its download, so closing meets these as well.
                if (frame == 12) Cards.FirstOrDefault()?.Object.FindBelow<Button>()!.Click();
                if (frame == 20) Scenes.Named("Get")?.Get<Button>()?.Click();
            }
            // An open dialog takes an Escape for itself, so one press may not be enough.
            while (Scenes.First<OnlineGallerySceneNavigator>() is not null)
            {
                game.Press(Engine.Input.Key.Escape);
                game.RunFrame();
            }
            game.Run(0.2);
            // Nothing may still claim the foreground once the gallery is gone, or the place behind
            // it would no longer answer.
            Assert.False(Foreground.IsTaken);
        }
        Assert.Empty(game.Problems);
    }

    /// <summary>These houses are uploaded like any other, so an item whose name the game doesn't know would be missing.</summary>
    [Fact]
    public async Task The_initial_houses_of_a_new_gallery_can_be_downloaded_and_played_in()
    {
        using var game = Begin();
        await FillGallery(game);
        var houses = await ListScenes();
        Assert.Equal(8, houses.Count);
        foreach (var house in houses)
        {
            // Goes through the main menu so that each house starts from a freshly loaded scene and
            // not from the one before.
            game.Play("scene MainMenu, scene Main, wait 0.5, tap ToScenes, wait 0.5");
            // Starts the download without its dialog, as only the content of the houses matters
            // here.
            Scenes.First<DIYSceneDownloader>()!.Initialize(house.scene_id, house.display_name);
            game.RunUntil(() => UploadedObjectLibrary.IsDownloaded(house.scene_id, isScene: true));
            // The coordinator expects the name without its first part, so "diy_Castle" would
            // become "Castle".
            Scenes.All<DIYSceneCoordinator>(inactiveToo: true)[0].OnSelectScene(house.display_name["diy_".Length..]);
            game.Play("expect scene Serialized_DIY_Scene, wait 1");
            // Too few objects would mean that the game has left out items it doesn't know.
            Assert.InRange(Scenes.All<Serialized>().Count, 12, 60);
        }
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task Each_gallery_tab_lists_all_toys_of_its_kind_and_no_others()
    {
        // Every sixth toy is large, from 0 to 54, which makes 10 large and 50 small ones.
        for (var number = 0; number < 60; number++) await Upload($"Robot {number}", "Objects", number % 6 == 0 ? "Large" : "Small");
        using var game = Begin();
        game.Play($"{OpenGallery}, tap KindTab[3], wait 1.5");
        Assert.Equal(10, Shown().Count);
        Assert.All(Shown(), static card => Assert.Equal("Large", card.SubType));
        // This tab shows both kinds. It already holds the 10 large toys and must fetch the other
        // 50 while scrolling, without leaving any out.
        game.Play("tap KindTab[1], wait 0.5");
        for (var round = 0; round < 8; round++)
        {
            Scenes.First<OnlineGalleryGenerator>()!.Object.FindBelow<ScrollView>()!.NormalizedPosition = default;
            game.Run(1);
        }
        // Counts different names, so a toy that is listed twice can't stand in for a missing one.
        Assert.Equal(60, Shown().Select(static card => card.ShownName).Distinct().Count());
        game.Play("tap KindTab[2], wait 0.5, expect gone More/Sign"); // enough toys are here already, so the gallery isn't asked for more
        Assert.Empty(game.Problems);

        static List<ObjectGalleryButton> Shown() => Cards.FindAll(static card => card.Object.IsActive);
    }

    [Fact]
    public async Task The_cached_gallery_page_is_shown_after_a_restart_without_a_connection()
    {
        await Upload("Robot", "Objects", "Small");
        using var game = Begin();
        game.Play(OpenGallery); // then the player ends the game
        await Server.DisposeAsync();
        game.Restart();
        // The game meets a closed server here, so the robot can come only from what the first
        // visit has stored.
        game.Play($"{OpenGallery}, expect visible NoMore");
        Assert.Equal("Robot", Assert.Single(Cards).ShownName);
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("ToGallery")]
    [InlineData("SharedScenesTab")]
    public async Task Reopening_the_gallery_applies_new_changed_and_deleted_uploads(string button)
    {
        var isScene = button == "SharedScenesTab";
        var ids = new List<string>();
        foreach (var name in (string[])["Duck", "Boat", "Robot", "Apple"]) ids.Add(await UploadAny(name));
        using var game = Begin();
        game.Play($"scene Main, tap ToScenes, wait 1, tap {button}, wait 1.5"); // then the player ends the game
        // Remembered before the restart, to prove below that the changed upload brings its new
        // picture and not the cached one.
        var before = Cards.Find(static card => card.ShownName == "Boat")!.Picture!.Size;
        game.Restart();
        // Opens the folder of the running gallery directly, because a player can't delete what
        // others have uploaded.
        var store = new Store(Path.Combine(Folder, "gallery"));
        store.Remove(ids[0]);
        store.Remove(ids[2]);
        // Replaces the boat under the same id, so it must change its name and picture but keep its
        // place. The new picture is 80 by 20 instead of 40 by 40.
        await UploadAny("Ship", ids[1], CreatePicture(80, 20));
        await UploadAny("Owl");
        game.Play($"scene Main, tap ToScenes, wait 1, tap {button}, wait 1.5");
        var shown = Cards.OrderBy(static card => card.Object.SiblingIndex).ToList();
        // Duck and Robot are gone, Owl is the newest, and Ship stands where Boat was, behind
        // Apple.
        Assert.Equal(["Owl", "Apple", "Ship"], shown.Select(static card => card.ShownName));
        Assert.NotEqual(before, shown[2].Picture!.Size);
        store.Remove(shown[1].DIYObjectID); // while the player looks at the list
        shown[1].Object.FindBelow<Button>()!.Click();
        // The toy is missing but the connection works, so there is neither a sign to try again nor
        // an icon for playing. The button only closes the sheet, and the card then disappears.
        game.Play("""
            wait 0.7, tap Sheet/Panel/Get, wait 1, expect gone Lost, expect gone Play/Icon
            tap Sheet/Panel/Play, wait 0.5, expect gone Sheet/Panel/Play
            """);
        Assert.Equal(["Owl", "Ship"], Cards.OrderBy(static card => card.Object.SiblingIndex).Select(static card => card.ShownName));
        Assert.Empty(game.Problems);

        Task<string> UploadAny(string name, string replacedId = "", byte[]? picture = null) =>
            isScene ? UploadScene(name, picture ?? Thumbnail, replacedId) : Upload(name, "Objects", "Small", replacedId, picture);
    }

    /// <summary>Any program can upload items that no game can build.</summary>
    [Fact]
    public async Task A_downloaded_toy_that_cannot_be_created_is_removed_from_the_gallery_page()
    {
        var image = Convert.ToBase64String(Thumbnail);
        // The name of this picture lacks the "Draggable_" with which Upload begins, so the game
        // can't tell what to build from it.
        await Send(
            "give-object",
            new ObjectUpload
            {
                type = "Objects", sub_type = "Small", display_name = "Riddle", diy_object_id = "Riddle", display_image = image,
                images = [new UploadedPicture { name = "riddle.png", image = image }]
            });
        using var game = Begin();
        // The download itself must succeed. Only the attempt to play with the toy shows that it
        // can't be made.
        game.Play($"""
            {OpenGallery}, tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get, wait 1
            expect gone Lost, tap Thing/Sheet/Panel/Play, wait 0.5
            """);
        Assert.Empty(Cards);
        Assert.Empty(game.Problems);
    }

    /// <summary>A player who has been there before needn't wait for a gallery that doesn't answer.</summary>
    [Fact]
    public async Task The_cached_gallery_page_is_shown_while_the_gallery_does_not_answer()
    {
        await Upload("Robot", "Objects", "Small");
        using var game = Begin();
        game.Play(OpenGallery);
        var address = new Uri(Server.Address);
        // The old server must be gone before the listener can take over its port.
        await Server.DisposeAsync();
        // Accepts connections but never replies. A closed port would be refused at once, while
        // here the request stays open and the game must not wait for it.
        using var silentServer = new TcpListener(IPAddress.Loopback, address.Port);
        silentServer.Start();
        game.Restart();
        // The card is there although the request still runs. The sign for the end of the list
        // would mean that the game had already given up.
        game.Play("scene Main, tap ToScenes, wait 1, tap ToGallery, wait 1, expect visible ThingCard, expect gone NoMore");
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_cached_gallery_page_is_reloaded_only_after_a_new_upload(bool hasNewUpload)
    {
        await Upload("Robot", "Objects", "Small");
        using var game = Begin();
        // The visit stores the page, so the check after the restart has something to compare with.
        game.Play($"{OpenGallery}, key Escape, wait 0.5");
        if (hasNewUpload) await Upload("Owl", "Objects", "Small");
        game.Restart();
        game.Play("scene Main, tap ToScenes, wait 1");
        // Asked before the gallery is opened, so the answer depends only on the stored page and
        // the latest upload.
        Assert.Equal(hasNewUpload, OnlineGalleryUpdateChecker.CheckifShouldForcePull("Objects"));
        Assert.True(OnlineGalleryUpdateChecker.CheckifShouldForcePull("Chair")); // this list has never been opened
    }

    [Fact]
    public async Task A_house_card_shows_a_parcel_until_its_linked_picture_is_downloaded()
    {
        using var game = Begin();
        var castle = new GallerySceneData
        {
            scene_id = "castle", display_name = "diy_Castle", display_image = "https://127.0.0.1:1/castle.png", downloads = "7"
        };
        // Fills the cache by hand, as if the gallery had sent this list. The picture is only a
        // link to a port where nothing is expected to answer.
        Caching.AddToCachingLibrary(
            "Scene",
            JsonSerializer.Serialize(new GalleryForSceneInfo { status = GalleryProtocol.Success, data = [castle] }, GalleryProtocol.Json),
            isNew: true);
        Caching.AddDownloadedScenesToCache(castle);
        await Server.DisposeAsync();
        game.Play("scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 2");
        Assert.Equal(
            "gallery/parcel", Cards.Single().Object.AllBelow<Image>().Single(static image => image.Object.Name == "Photo").Picture!.Key);
        Caching.AddDownloadedScenesToCache(new GallerySceneData { scene_id = "castle", display_image = "the picture itself" });
        // The first real picture replaces the link, but a later one must not replace a real
        // picture.
        Caching.AddDownloadedScenesToCache(new GallerySceneData { scene_id = "castle", display_image = "another one" });
        game.Restart();
        var cached = Assert.Single(Caching.GetDownloadedScenesData());
        // The gallery sent 7 downloads and this device adds its own. The three calls for the same
        // house raise the number only once.
        Assert.Equal(("the picture itself", "8"), (cached.display_image, cached.downloads));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task A_gallery_can_send_addresses_of_pictures_instead_of_the_pictures()
    {
        if (!OperatingSystem.IsLinux()) return; // other systems trust certificates in other ways
        await using var web = await WebGallery.Open(Folder, Thumbnail);
        var options = OptionsFor("child");
        // Must be written before the game is created, because it tells the game which gallery to
        // use.
        File.WriteAllText(Path.Combine(options.DataFolder!, GalleryHost.ConfigurationFile), $$"""{ "address": "{{web.Address}}" }""");
        using var game = new HeadlessGame(new DollsHouse(), options);
        game.Play(OpenGallery);
        // The card comes first and its picture later. The width of 40 shows that the uploaded
        // thumbnail has arrived.
        game.RunUntil(static () => Cards.Single().Picture is { Width: 40 });
        game.Play("tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get");
        game.RunUntil(static () => Cards.Single().LocalKey == "Robot");
        Assert.Single(Directory.GetFiles(Path.Combine(Folder, "child", "SavedPictures"), "Draggable*Robot*"));
        // Fetching any picture a second time would raise this number.
        Assert.Equal(3, web.PictureRequests);
        game.Play("key Escape, wait 0.5, key Escape, wait 0.5, tap SharedScenesTab, wait 1, tap SharedSceneCard, wait 0.2");
        // Opens the house again while its second picture is still downloading.
        game.Play("tap SharedScene/Sheet/Panel/Close, wait 0.1, tap SharedSceneCard");
        game.RunUntil(static () => Scenes.All<ImageSlide>().Count == 2);
        // Closing the first dialog frees its pictures, and those in the second must not be among
        // them.
        Assert.All(Scenes.All<ImageSlide>(), static slide => Assert.False(slide.DisplayImage.Picture!.IsDestroyed));
        // The cache must hold the picture itself, not its address, which may no longer work later.
        // The first 40 characters are enough to recognise it.
        Assert.Contains(Convert.ToBase64String(Thumbnail)[..40], Caching.GetDownloadedImagesFromCache("2"), StringComparison.Ordinal);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task All_entries_are_loaded_from_a_gallery_that_sends_one_entry_at_a_time()
    {
        await using var server = await StartServer(static context =>
        {
            // The address ends with the number of entries to skip, so 0, 1 and 2 give one toy each
            // and 3 ends the list. A game that stopped at the first short page would show a single
            // card.
            var offset = context.Request.Path.Value!.Split('/')[^1];
            // Only this status ends the list.
            var page = offset is "0" or "1" or "2"
                ? new GalleryInfo { data = [new Backend.Records.Gallery { diy_object_id = offset }] }
                : new GalleryInfo { status = GalleryProtocol.Fail };
            return JsonSerializer.SerializeAsync(context.Response.Body, page, GalleryProtocol.Json);
        });
        var options = OptionsFor("child");
        File.WriteAllText(
            Path.Combine(options.DataFolder!, GalleryHost.ConfigurationFile), $$"""{ "address": "{{server.Urls.First()}}" }""");
        using var game = new HeadlessGame(new DollsHouse(), options);
        game.Play($"{OpenGallery}, wait 1");
        Assert.Equal(3, Cards.Count);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public async Task Pictures_that_load_after_their_dialog_was_closed_are_not_shown_with_the_next_house()
    {
        // The widths of 700 and 600 tell below whose picture is shown.
        await UploadScene("Castle", CreatePicture(700, 400));
        await UploadScene("Hut", CreatePicture(600, 400));
        using var game = Begin();
        game.Play("scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1");
        for (var frames = 0; frames < 4; frames++)
        {
            // Empties the stored pictures, so that each round has to load them again and can be
            // interrupted.
            foreach (var card in Cards) Caching.AddDownloadedImagesCache(card.DIYObjectID, "");
            Open("Castle");
            // Closes the first dialog after 0 to 3 thirtieths of a second, so the pictures arrive
            // at different moments around the change of houses.
            game.Run(frames / 30.0);
            Close();
            Open("Hut");
            game.Run(0.5);
            // One slide with the hut's width: a late picture of the castle would add a second
            // slide or change the width.
            Assert.Equal(600, Assert.Single(Scenes.All<ImageSlide>()).DisplayImage.Picture!.Width);
            Close();
            game.Run(0.5);
        }
        Assert.Empty(game.Problems);

        static void Open(string name) => Cards.Single(card => card.ShownName == name).Object.FindBelow<Button>()!.Click();

        static void Close() => Scenes.First<SceneDownloadConfirmationOverlay>()!.overlay.Dismiss();
    }

    [Fact]
    public async Task Closing_the_dialog_of_a_house_frees_its_large_pictures()
    {
        await UploadScene("Castle", CreatePicture(700, 400));
        using var game = Begin();
        game.Play("scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1, tap SharedSceneCard, wait 1");
        // Fetched while the dialog is open, since its slides can't be found any more afterwards.
        var picture = Assert.Single(Scenes.All<ImageSlide>()).DisplayImage.Picture!;
        game.Play("tap SharedScene/Sheet/Panel/Close, wait 0.1");
        Assert.True(picture.IsDestroyed);
    }

    [Fact]
    public async Task Linked_pictures_of_a_house_that_could_not_be_loaded_are_requested_again_next_time()
    {
        var requests = 0;
        await using var server = await StartServer(context =>
        {
            if (context.Request.Path.StartsWithSegments("/scenes"))
            {
                var castle = new GallerySceneData { scene_id = "2", display_name = "diy_Castle" };
                return JsonSerializer.SerializeAsync(
                    context.Response.Body, new GalleryForSceneInfo { data = [castle] }, GalleryProtocol.Json);
            }
            // Counts each request except those for the list of houses. The answer is valid, but
            // the picture it links to can't be loaded.
            requests++;
            var pictures = new DisplayScreenShotsInfo { data = new() { display_images = ["https://127.0.0.1:1/castle.png"] } };
            return JsonSerializer.SerializeAsync(context.Response.Body, pictures, GalleryProtocol.Json);
        });
        var options = OptionsFor("child");
        File.WriteAllText(
            Path.Combine(options.DataFolder!, GalleryHost.ConfigurationFile), $$"""{ "address": "{{server.Urls.First()}}" }""");
        using var game = new HeadlessGame(new DollsHouse(), options);
        game.Play("scene Main, tap ToScenes, wait 1, tap SharedScenesTab, wait 1");
        game.Play("tap SharedSceneCard, wait 1, tap SharedScene/Sheet/Panel/Close, wait 0.3, tap SharedSceneCard, wait 1");
        // The dialog is opened twice, and each time must ask. If the failed result had been
        // stored, the second opening would show no picture and send no request.
        Assert.Equal(2, requests);
    }

    [Fact]
    public void The_cache_keeps_the_pictures_of_the_last_six_houses()
    {
        using var game = Begin();
        // Seven houses are one more than the cache keeps, so house 0, the oldest, has to go.
        for (var house = 0; house < 7; house++) Caching.AddDownloadedImagesCache($"house {house}", $"pictures {house}");
        game.Run(0.2);
        // House 6 has pictures already, and those must stay. Asking after the restart shows that
        // the file on the device agrees.
        Caching.AddDownloadedImagesCache("house 6", "others");
        game.Restart();
        Assert.Equal(
            ["", "pictures 1", "pictures 6"],
            new[] { 0, 1, 6 }.Select(static house => Caching.GetDownloadedImagesFromCache($"house {house}")));
    }

    [Fact]
    public async Task Scrolling_loads_all_toys_even_if_new_ones_are_uploaded_meanwhile()
    {
        // Every third toy is food, from 0 to 99, which makes 34. The other 66 belong to the page
        // that is open.
        for (var number = 0; number < 100; number++) await Upload($"Robot {number}", "Objects", number % 3 == 0 ? "Food" : "Small");
        using var game = Begin();
        game.Play(OpenGallery);
        var view = Scenes.First<OnlineGalleryGenerator>()!.Object.FindBelow<ScrollView>()!;
        Assert.InRange(Cards.Count, 10, 40);
        // New toys move the list on, so the gallery sends some toys a second time.
        for (var number = 0; number < 30; number++) await Upload($"Newer robot {number}", "Objects", "Small");
        for (var round = 0; round < 10; round++)
        {
            view.NormalizedPosition = default;
            game.Run(1.5);
        }
        // All 66 must be there in spite of the shift. The newer robots aren't among them, and toys
        // that were sent twice don't count twice.
        Assert.Equal(66, Cards.Select(static card => card.ShownName).Distinct().Count());
        // Only some of the cards may hold a picture at a time, or a long list would fill the
        // memory.
        Assert.InRange(Cards.Count(static card => card.Picture is not null), 10, 30);
    }

    /// <summary>
    /// Searches the scenes again at each call. A list taken earlier doesn't show cards that have
    /// been added or removed since.
    /// </summary>
    private static List<ObjectGalleryButton> Cards => Scenes.All<ObjectGalleryButton>();

    /// <summary>
    /// Each game uses the folder "child", which is why tests look for saved files there.
    /// </summary>
    private HeadlessGame Begin() => new(new DollsHouse(), OptionsFor("child"));

    private static async Task<WebApplication> StartServer(RequestDelegate answer)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        // Port 0 lets the system choose a free one. The real address is known only once the server
        // has started, so callers read it from Urls.
        builder.WebHost.UseKestrelCore().UseUrls("http://127.0.0.1:0");
        var server = builder.Build();
        // This Run only registers the answer for all requests and returns. The server starts to
        // listen in the next line.
        server.Run(answer);
        await server.StartAsync();
        return server;
    }

    private async Task<List<GallerySceneData>> ListScenes()
    {
        // Asks the gallery without the game, so the result is what the gallery has stored and not
        // what the game believes. It gets at most ten houses, starting with the first.
        using var web = new HttpClient();
        web.DefaultRequestHeaders.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, new string('s', 48));
        return JsonSerializer.Deserialize<GalleryForSceneInfo>(
            await web.GetStringAsync(Server.Address + "scenes/Scene/10/0"), GalleryProtocol.Json)!.data;
    }

    /// <param name="replacedId">The id of the upload that this one replaces.</param>
    private async Task<string> Upload(string name, string type, string kind, string replacedId = "", byte[]? picture = null)
    {
        var image = Convert.ToBase64String(picture ?? Thumbnail);
        // Sends one picture both as the toy's preview and as its only part, and returns the id
        // that the gallery has given. An empty replacedId makes a new entry, any other changes the
        // entry with that id.
        return JsonSerializer.Deserialize<ObjectReceipt>(await Send("give-object", new ObjectUpload
        {
            type = type, sub_type = kind, display_name = name, diy_object_id = $"{name}#somebody", display_image = image,
            operation_type = replacedId == "" ? "insert" : "update", user_image_id = replacedId,
            images = [new UploadedPicture { name = $"Draggable_{name}#somebody_1.png", image = image }],
        }))!.diy_object_id;
    }

    /// <summary>
    /// Uploads a house without any objects, for tests in which only its card, pictures and counts
    /// matter. The id works as in Upload.
    /// </summary>
    private async Task<string> UploadScene(string name, byte[] picture, string replacedId = "") =>
        JsonSerializer.Deserialize<SceneReceipt>(await Send("give-scene", new SceneUpload
        {
            type = "Scene", display_name = $"diy_{name}",
            game_data = Convert.ToBase64String(GameSerializer.GameDataToBytes(new GameData())),
            display_image = [Convert.ToBase64String(picture)],
            // A house that names no pack might need any.
            operation_type = replacedId == "" ? "insert" : "update", scene_id = replacedId, dependency_list = ["Home"],
        }))!.scene_id;

    private async Task<string> Send<T>(string request, T upload)
    {
        using var web = new HttpClient();
        using var message = new HttpRequestMessage(HttpMethod.Post, Server.Address + request)
        {
            Content = new StringContent(JsonSerializer.Serialize(upload, GalleryProtocol.Json))
        };
        message.Headers.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, new string('s', 48));
        using var answer = await web.SendAsync(message);
        // Stops a test at once when the gallery refuses an upload, which would otherwise show up
        // later as a missing card.
        Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        return await answer.Content.ReadAsStringAsync();
    }

    private static byte[] Thumbnail => CreatePicture(40, 40);

    /// <summary>
    /// Fills the picture with one colour, so its size is all that distinguishes it from others.
    /// </summary>
    private static byte[] CreatePicture(int width, int height) =>
        Picture.FromPixels(width, height, [.. Enumerable.Repeat(new Pixel(200, 40, 40, 255), width * height)]).EncodePng();
}
