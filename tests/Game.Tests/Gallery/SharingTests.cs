/*
 * Plays exchanges between players through a running gallery server: one game builds and uploads a
 * house, is closed, and another one fetches the house and checks what has arrived. Begin opens the
 * data of one child, so the same name again means a restart. GoTo, MakeToy, Dress and Call fill a
 * room, Leave saves it and returns to the scene Main, and from there Upload, ListScenes and
 * Download pass the house on. Scenes, Settings, DataFolder and the events are static, so a game is
 * disposed before the next one begins. Only the crash test downloads in another process, which it
 * can kill.
 */
using System.Diagnostics;
using System.Numerics;
using System.Security.Cryptography;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Services;
using Game.App.Storing;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Diy.ToyCamera;
using Game.Gallery;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.App;
using Game.Tests.Behaviours;
using Game.Tests.LongPlay;
using Game.Tests.Diy;
using Game.Tests.UserScenes;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;
using Microsoft.Data.Sqlite;

namespace Game.Tests.Gallery;

/// <summary>Tests two players, Anna and Ben, who have games and data of their own and share a gallery.</summary>
public sealed class SharingTests : GalleryTests
{
    /// <summary>
    /// Every house is shown in this one scene. Which house it shows depends on the name that GoTo
    /// sets before loading it.
    /// </summary>
    private const string Scene = "Serialized_DIY_Scene";
    /// <summary>
    /// Prints are filled with this single colour, so a test can search the picture of a house for
    /// it and tell whether a print is visible there.
    /// </summary>
    private static readonly Pixel PrintColor = new(40, 200, 40, 255);

    [Fact]
    public void A_downloaded_house_brings_its_toys_and_replaces_no_own_house_or_toy()
    {
        using (var anna = Begin("anna"))
        {
            new SceneObject("Makers").Add<PlatformServicesInit>().Object.Add<DiyEventsLogger>();
            GoTo(anna, "Castle");
            MakeToy(new Pixel(200, 40, 40, 255));
            MakeToy(new Pixel(200, 240, 40, 255), DiyObjectType.Holdable); // another type of toy with the same name
            anna.Run(2);
            Leave(anna);
            Upload(anna, "Castle");
            UploadedObjectLibrary.RemoveFromLibrary("diy_Castle", isScene: true); // as if Anna had changed the house
            // As if the upload of a toy had failed before, which mustn't be reported instead of the house.
            CreateObjectUploadData.LastObjectUploadedData = new DIYObjectUploadData { sub_type = "Edible" };
            Upload(anna, "Castle");
            // Two uploads must give two reports of type Scene. A report for the toy left in
            // LastObjectUploadedData would either add a line or replace one of them with another
            // type.
            Assert.Equal(
                Enumerable.Repeat("diy_object_uploaded diy_type=\"Scene\"", 2),
                Reports.Events.Where(static line => line.StartsWith("diy_object_uploaded")));
            Assert.Equal("uploaded", UploadedObjectLibrary.GetState("diy_Castle", isScene: true));
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        GoTo(ben, "Castle");
        MakeToy(new Pixel(40, 40, 200, 255)); // Ben's own toy has the same name
        ben.Run(2);
        Leave(ben);
        // The house was uploaded twice but is listed once, so the second upload has updated the
        // entry of the first.
        var scene = Assert.Single(ListScenes(ben));
        Download(ben, scene);
        Assert.True(Settings.GetFlag("has_downloaded_modern_home")); // the house names no pack, so it might need any
        // Ben already has a Castle, so the downloaded one is numbered. The same happens to the
        // toy: his own Robot keeps its name and Anna's becomes Robot 2.
        GoTo(ben, "Castle 2");
        var toy = Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.Draggable && !item.IsInGame);
        Assert.Equal("Robot 2", toy.DisplayName);
        Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.Holdable && !item.IsInGame);
        Leave(ben);
        GoTo(ben, "Castle");
        // Back in Ben's own house, the toy must still be his Robot. If the download had replaced
        // the house or redirected its toy, another name or a second toy would show up here.
        Assert.Equal(
            "Robot",
            Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.Draggable && !item.IsInGame).DisplayName);
        Assert.Empty(ben.Problems);
    }

    /// <summary>A family may delete its gallery and start a new one at the same address.</summary>
    [Fact]
    public async Task A_house_can_be_uploaded_again_to_a_new_gallery_at_the_same_address()
    {
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            Upload(anna, "Castle");
            var id = UploadedObjectLibrary.GetOnlineObjectID("Robot", isScene: false)!;
            // Deleting the record and adding it again with the same id changes only its state,
            // from uploaded to downloaded. The new gallery lacks this toy too, so the next upload
            // has to send it, although by its record it isn't Anna's.
            UploadedObjectLibrary.DeleteFromLibrary("Robot", isScene: false);
            UploadedObjectLibrary.AddToLibrary("Robot", id, "downloaded", isScene: false); // as if one of the toys came from another player
        }
        var address = Server.Address;
        // The server is closed before its folder is deleted, and opened again at the old address.
        // So the address can't tell the game that its saved ids belong to a gallery that no longer
        // exists.
        await Server.DisposeAsync();
        Directory.Delete(Path.Combine(Folder, "gallery"), recursive: true);
        await Open(address);
        using (var anna = Begin("anna"))
        {
            Upload(anna, "Castle");
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        // Both toys have to arrive, including the one recorded as downloaded. If the upload had
        // trusted the old records, the house would refer to toys that the new gallery doesn't
        // have.
        Assert.Equal(2, Scenes.All<DIYObject>().Count(static item => item.Type == DiyObjectType.Draggable && !item.IsInGame));
        Assert.Empty(ben.Problems);
    }

    /// <summary>A family visits another one, uses its gallery, and returns to its own.</summary>
    [Fact]
    public async Task Uploads_are_recorded_separately_for_each_gallery()
    {
        string house;
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            Upload(anna, "Castle");
            house = Assert.Single(ListScenes(anna));
        }
        await Server.DisposeAsync();
        // The other folder gives an empty gallery, while Anna's data folder stays the same. Her
        // game therefore has to tell the two galleries apart by itself.
        await Open(folder: "elsewhere");
        using (var anna = Begin("anna"))
        {
            anna.Play("tap ToScenes, wait 1, expect gone OwnSceneCard/Card/Upload");
            Assert.Empty(ListScenes(anna));
            anna.Play("expect visible OwnSceneCard/Card/Upload"); // this gallery doesn't have the house yet
            Upload(anna, "Castle");
            // The second gallery gives the house another id. That makes a mix-up visible later:
            // back at the first gallery, the list and the local record must both name the first id
            // again.
            Assert.NotEqual(house, Assert.Single(ListScenes(anna)));
        }
        await Server.DisposeAsync();
        await Open();
        using (var anna = Begin("anna"))
        {
            Assert.Equal(house, Assert.Single(ListScenes(anna)));
            anna.Run(0.5);
            Assert.Equal(
                ("diy_Castle", "uploaded"),
                (UploadedObjectLibrary.GetInGameID(house, isScene: true), UploadedObjectLibrary.GetState("diy_Castle", isScene: true)));
            // Without its record, the toy counts as changed and is sent again with the house. The
            // id of the house must stay the same, and the gallery must still hold three entries at
            // the end, two toys and the house. A fourth would mean that the toy was added instead
            // of updated.
            UploadedObjectLibrary.RemoveFromLibrary("Robot", isScene: false); // as if Anna had changed the toy
            Upload(anna, "Castle");
            Assert.Equal(house, Assert.Single(ListScenes(anna)));
            Assert.Empty(anna.Problems);
        }
        Assert.Equal(3, new Store(Path.Combine(Folder, "gallery")).ListAll().Count);
    }

    /// <summary>
    /// After a broken disk, a backup of the gallery has been restored. Uploads that an adult had deleted must stay deleted.
    /// </summary>
    [Fact]
    public void Uploading_a_house_again_restores_lost_toys_but_not_deleted_ones()
    {
        using var anna = Begin("anna");
        BuildWithTwoToys(anna, "Castle");
        Upload(anna, "Castle");
        var gallery = new Store(Path.Combine(Folder, "gallery"));
        var all = gallery.ListAll();
        // Two kinds of loss: Remove deletes through the store, as an adult would, and this must
        // last. DeleteFromDatabase takes the row out behind the store's back, as an older backup
        // would, and this must be made good by the next upload.
        gallery.Remove(all[1].Id);
        DeleteFromDatabase(all[2].Id);
        Upload(anna, "Castle");

        // The entry at index 1 stays away, and the one at index 2 is back. Having been added last,
        // it now comes first in the list, before the untouched entry at index 0.
        Assert.Equal([all[2].Name, all[0].Name], gallery.ListAll().Select(static item => item.Name));
        Assert.Empty(anna.Problems);
    }

    /// <summary>The game mustn't refuse what it knows as already uploaded.</summary>
    [Fact]
    public void Uploads_that_the_gallery_has_lost_can_be_uploaded_again()
    {
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            Upload(anna, "Castle");
            // Two toys and the house. This makes sure that there are ids to forget, or the wait
            // for an empty list below would prove nothing.
            Assert.Equal(3, UploadedObjectLibrary.UnchangedUploadIds.Count());
        }
        DeleteFromDatabase([.. new Store(Path.Combine(Folder, "gallery")).ListAll().Select(static upload => upload.Id)]);
        using var restarted = Begin("anna");
        GoTo(restarted, "Castle");
        // Nothing was changed in the game, so it has to learn from the gallery that its ids are
        // unknown there. Only then may the card offer the upload again.
        restarted.RunUntil(static () => !UploadedObjectLibrary.UnchangedUploadIds.Any());
        Leave(restarted);
        restarted.Play("wait 1, expect visible OwnSceneCard/Card/Upload");
        Assert.Empty(restarted.Problems);
    }

    /// <summary>The gallery has saved the upload, but the game was killed before it got the answer.</summary>
    [Fact]
    public void Repeating_an_upload_after_a_crash_creates_no_duplicates()
    {
        var gallery = new Store(Path.Combine(Folder, "gallery"));
        using (var anna = Begin("anna")) BuildWithTwoToys(anna, "Castle");
        // Each pass starts the upload again and drops the game as soon as the gallery holds one
        // entry more: at least 1, then 2, then 3. So the game ends once after each kind of item,
        // before it has necessarily recorded the answer.
        for (var uploads = 1; uploads <= 3; uploads++) // two toys, and the house itself
        {
            using var anna = Begin("anna");
            // Upload would wait until the game knows that everything has arrived. BeginUpload
            // returns at once, which allows the game to be closed in between.
            BeginUpload("Castle");
            anna.RunUntil(() => gallery.ListAll().Count >= uploads); // on a busy computer, two uploads may arrive between two checks
        }
        using var restarted = Begin("anna");
        Upload(restarted, "Castle");
        Assert.Equal(3, gallery.ListAll().Count);
        Assert.Empty(restarted.Problems);
    }

    /// <summary>The house must look as it was uploaded, while the other player's own characters keep their clothes.</summary>
    [Fact]
    public void Changed_characters_and_toys_of_a_downloaded_house_arrive_as_new_ones()
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            Dress("Vessa", "ChildRainbowJacket");
            Call(anna, "Vessa");
            anna.Play("tap FirstLook/Sheet/Panel/Yes, wait 0.7");
            var bag = anna.Put("ShoppingBag", 3, -3.5f);
            anna.Drag(anna.Put("Apple", 5, -3.5f), bag.Get<Box>()!.Center);
            anna.Run(1);
            // The character holds a bag that has an apple in it, so the house contains things
            // nested in a character, not only things standing in the room.
            PutIntoHand(FindCharacter("Vessa"), bag);
            MakeToy(new Pixel(200, 40, 40, 255));
            anna.Run(2);
            Leave(anna);
            Upload(anna, "Castle");
        }
        AssertToysOfBen("Robot");
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            // Moving Vessa must not make her a new character for Ben, while the edited toy has to
            // become one more toy. AssertToysOfBen checks both: a single Vessa 2, but Robot and
            // Robot 2.
            FindCharacter("Vessa").Object.Position += Vector3.UnitX; // doesn't count as a change
            DIYEditorList.SaveEditedObjectData(DiyObjectType.Draggable, $"Robot#{UserInfo.User_ID}", 90, new Vector3(0.5f, 0.5f, 1));
            UploadedObjectLibrary.RemoveFromLibrary("Robot", isScene: false); // as editing the toy does
            Leave(anna);
            Upload(anna, "Castle");
        }
        AssertToysOfBen("Robot", "Robot 2");
        // The second call fetches the same house once more. Nothing has changed in between, so
        // neither a Robot 3 nor another Vessa may appear.
        AssertToysOfBen("Robot", "Robot 2");

        // Takes the names of all the toys that Ben should own after the download, in order. The
        // last one is the toy that stands in the house. With Robot and Robot 2, the house shows
        // Robot 2, and Robot remains in the toy maker from the earlier download.
        void AssertToysOfBen(params string[] names)
        {
            using var ben = Begin("ben");
            Download(ben, Assert.Single(ListScenes(ben)));
            GoTo(ben, "Castle");
            Assert.Equal(
                names[^1],
                Assert.Single(
                    Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.Draggable && !item.IsInGame).DisplayName);
            Assert.Equal(
                names,
                Scenes.All<ObjectCreator>().Find(static maker => maker.DiyObjectType == DiyObjectType.Draggable)!.OwnItems
                    .Select(static made => DIYObjectLibrary.GetNameWithoutDeviceId(made.Name)).Order());
            Assert.Equal(
                "Vessa 2", Assert.Single(CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList).characterName);
            Leave(ben);
            // Only the house and its record go. Ben's toys and characters stay, and so do their
            // records, by which the next download has to recognise them.
            SerDes.Delete("diy_Castle_gameData"); // so that Ben can fetch the house again
            UploadedObjectLibrary.DeleteFromLibrary("diy_Castle", isScene: true);
            Assert.Empty(ben.Problems);
        }
    }

    /// <summary>
    /// Runs once for each type of toy, since both can be held. Ben gets a Robot of the same type
    /// beforehand, which forces the downloaded toy to take another name while it must stay in the
    /// hand of its character.
    /// </summary>
    [Theory]
    [InlineData(DiyObjectType.Draggable)]
    [InlineData(DiyObjectType.Holdable)]
    public void Characters_in_a_downloaded_house_keep_their_clothes_and_held_toys(DiyObjectType type)
    {
        const string shirt = "ChildRainbowJacket";
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            Dress("Vessa", shirt);
            Call(anna, "Vessa");
            var toy = MakeToy(new Pixel(200, 40, 40, 255), type);
            anna.Run(2);
            PutIntoHand(FindCharacter("Vessa"), toy);
            anna.Run(1);
            Leave(anna);
            Upload(anna, "Castle");
            Assert.Empty(anna.Problems);
        }
        using (var ben = Begin("ben"))
        {
            GoTo(ben, "Shed");
            Dress("Vessa", "ChildHoodie"); // Ben's own Vessa wears something else
            MakeToy(new Pixel(40, 40, 200, 255), type);
            ben.Run(1);
            Leave(ben);
            Download(ben, Assert.Single(ListScenes(ben)));
            GoTo(ben, "Castle");
            // Vessa belongs to the game, so both players have her. Anna's dressed Vessa therefore
            // arrives as a character of her own, Vessa 2, and Ben's Vessa keeps her hoodie.
            var guest = FindCharacter("Vessa 2");
            Assert.True(guest.Object.IsActive);
            Assert.Equal(shirt, GetShirt(guest));
            // The search covers only what is below the guest, so the toy is found only if she
            // still holds it. Ben's Robot has taken the plain name.
            Assert.Equal(
                "Robot 2",
                Assert.Single(guest.Object.AllBelow<DIYObject>(), item => item.Type == type && !item.IsInGame).DisplayName);
            Call(ben, "Vessa");
            Assert.Equal("ChildHoodie", GetShirt(FindCharacter("Vessa")));
            Assert.Empty(ben.Problems);
        }
        // The first visit could still use what the download left in memory. After a restart, the
        // clothes have to come from the saved data.
        using var restarted = Begin("ben");
        GoTo(restarted, "Castle");
        Assert.Equal(shirt, GetShirt(FindCharacter("Vessa 2")));
        Assert.Empty(restarted.Problems);
    }

    /// <summary>
    /// Both players make a friend called Teddy in different places, and Ben fetches Anna's house
    /// twice. The name of a game's toy leads to the saved name Teddy-2, which makes finding an
    /// earlier download by its name harder.
    /// </summary>
    [Fact]
    public void A_character_with_the_name_of_one_of_the_games_toys_is_downloaded_only_once()
    {
        const string makeFriend = """
            tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1
            tap DressingRoom/Room/Sheet/Done, wait 0.5, type Teddy, tap Submit, wait 2
            """;
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            anna.Play($"tap FirstLook/Sheet/Panel/Yes, wait 0.7, {makeFriend}");
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        ben.Play($"scene Serialized_Shop, wait 2, {makeFriend}");
        Leave(ben);
        var house = Assert.Single(ListScenes(ben));
        // The first download adds Teddy 2 after Ben's own Teddy-2. The second one has to find that
        // friend again, as the expected list has just two names.
        for (var download = 0; download < 2; download++) Download(ben, house);
        Assert.Equal(
            ["Teddy-2", "Teddy 2"], // Ben's own friend is shown as Teddy
            CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList.Select(static friend => friend.characterName));
        Assert.Empty(ben.Problems);
    }

    /// <summary>Otherwise, each further download of their house would add them again.</summary>
    [Fact]
    public void Characters_downloaded_by_earlier_versions_are_found_by_the_id_of_the_gallery()
    {
        using var ben = Begin("ben");
        CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().Update(
            new CreateCharacterFromBase.PresetCharacterSaveData { characterName = "Sue#2", presetName = "Preset_Girl" });
        // The record has the plain name Sue, while the character is saved as Sue#2. FindLocalName
        // has to get from the gallery's id 1 to the record and from there to the full name. The
        // number after the # differs from the id, so the two can't be confused unnoticed.
        UploadedObjectLibrary.AddToLibrary("Sue", "1", "downloaded", isScene: false);
        Assert.Equal("Sue#2", OwnCreations.FindLocalName("1"));
    }

    /// <summary>
    /// The wallpaper and the friend are both made from photos and have the same name. They must still be there at the second visit.
    /// </summary>
    [Fact]
    public void A_downloaded_house_has_its_photo_wallpaper_and_photographed_characters()
    {
        List<(string, string, Vector3, Vector3)> looks;
        using (var anna = Begin("anna"))
        {
            PhotoStudio.Show("Camera", "teddy.png");
            GoTo(anna, "Castle");
            anna.Play("""
                tap FirstLook/Sheet/Panel/Yes, wait 0.7, tap Paint, wait 0.8, tap Photograph, wait 0.6, tap Shutter, wait 0.3
                tap Done, wait 1, type Zoe, tap Submit, wait 0.5, tap Painting/WallsAndFloors/Panel/Close, wait 1
                """);
            // Zoe's looks are noted in Anna's game, because they have to be compared with the
            // guest in Ben's game after Anna's has been closed.
            looks = PhotoPeopleTests.LooksOf(PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe"));
            anna.Run(2);
            Leave(anna);
            Upload(anna, "Castle");
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        // The first visit follows the download directly, and Leave saves the house in between. The
        // second visit shows whether the saved house still leads to the same pictures.
        for (var visit = 0; visit < 2; visit++)
        {
            GoTo(ben, "Castle");
            var guest = Assert.Single(Scenes.All<DIYObject>(), static character => DiyObjectTypeHelper.IsCharacter(character.Type));
            Assert.Equal(looks, PhotoPeopleTests.LooksOf(guest.Object));
            // The wallpaper must carry the id of the player whose game is open, which is Ben here.
            // A name still ending with Anna's id would point to a skin that isn't his.
            Assert.EndsWith(
                $"#{UserInfo.User_ID}", Scenes.All<Reskinner>().Find(static reskinner => reskinner.Name == "Walls")!.CurrentSkin!.Name,
                StringComparison.Ordinal);
            Leave(ben);
        }
        Assert.Empty(ben.Problems);
    }

    /// <summary>
    /// Anna has a toy and a friend, both called Teddy, and only the friend is in the house. Ben
    /// downloads it twice: the house gets a second copy, Castle 2, but the friend must be
    /// recognised and kept only once.
    /// </summary>
    [Fact]
    public void A_downloaded_house_has_a_character_with_the_name_of_a_toy()
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            ToyMaking.Make(Picture.FromPixels(60, 60, new Pixel[3600]), "Teddy");
            anna.Play("""
                wait 2, tap FirstLook/Sheet/Panel/Yes, wait 0.7, key Escape, wait 1, tap Everybody, wait 1
                tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1
                tap DressingRoom/Room/Sheet/Done, wait 0.5, type Teddy, tap Submit, wait 2
                """);
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        for (var download = 0; download < 2; download++)
        {
            Download(ben, Assert.Single(ListScenes(ben)));
            GoTo(ben, download == 0 ? "Castle" : "Castle 2");
            Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.PresetCharacter);
            Leave(ben);
        }
        Assert.Single(CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList);
        Assert.Empty(ben.Problems);
    }

    /// <summary>The house was shared without another visit. Both players have a toy and a friend with these names.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_the_uploader_has_deleted_is_missing_in_a_downloaded_house(bool hasNamesakes)
    {
        using (var anna = Begin("anna"))
        {
            MakeToyAndFriend(anna, "Castle");
            // Both are deleted in another place, so the saved file of the castle still mentions
            // them when it is uploaded. Neither the upload nor Ben's game may stumble over these
            // entries.
            GoTo(anna, "Shed");
            DIYObjectLibrary.Instance!.GetPresetCharacter("Sue")!.Get<DIYObject>()!.Delete();
            DIYObjectLibrary.Instance.Delete(DiyObjectType.Draggable, $"Robot#{UserInfo.User_ID}");
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        if (hasNamesakes) MakeToyAndFriend(ben, "Shed");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        // With namesakes, Ben has a Robot and a Sue of his own. Matching the missing ones by name
        // would wrongly put his into Anna's house, so nothing that is made by a player may appear
        // here.
        Assert.DoesNotContain(Scenes.All<DIYObject>(), static item => !item.IsInGame);
        // One saved character is Ben's own Sue, who has to survive the download. Without namesakes
        // there must be none.
        Assert.Equal(hasNamesakes ? 1 : 0, CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList.Count);
        Assert.Empty(ben.Problems);

        static void MakeToyAndFriend(Playroom game, string scene)
        {
            GoTo(game, scene);
            MakeToy(new Pixel(200, 40, 40, 255));
            game.Play("""
                wait 2, tap FirstLook/Sheet/Panel/Yes, wait 0.7, key Escape, wait 1, tap Everybody, wait 1
                tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1
                tap DressingRoom/Room/Sheet/Done, wait 0.5, type Sue, tap Submit, wait 2
                """);
            Leave(game);
        }
    }

    /// <summary>
    /// The picture of the house is taken while Zoe exists, and she is then deleted in another
    /// place, the café. From then on the old picture must not be shared, until another visit to the
    /// castle has replaced it.
    /// </summary>
    [Fact]
    public void A_house_can_be_shared_only_with_pictures_taken_after_a_photographed_friend_was_deleted()
    {
        const string toMap = "tap Home, expect scene Main, wait 1";
        using var anna = Begin("anna");
        GoTo(anna, "Castle");
        PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe");
        Print(anna);
        anna.Play($"wait 2, tap FirstLook/Sheet/Panel/Yes, wait 0.7, key Escape, wait 1, {toMap}, expect visible OwnSceneCard/Card/Upload");
        new SceneObject("Way").Add<SceneNavigator>().LoadScene("Serialized_Cafe");
        anna.Play($"""
            expect scene Serialized_Cafe, wait 1, tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1
            tap Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 1, key Escape, wait 0.5, key Escape, wait 0.5
            {toMap}, tap ToScenes, wait 1, expect visible OwnSceneCard, expect gone OwnSceneCard/Card/Upload
            """);
        GoTo(anna, "Castle");
        anna.Play($"{toMap}, expect visible OwnSceneCard/Card/Upload");
        // The print made before Zoe was deleted might show her, so it must be missing in the new
        // picture too. Its colour occurs nowhere in the picture if it was left out.
        Assert.DoesNotContain(PrintColor, Assert.Single(DIYSceneSerializer.GetDisplayImageTextures("Castle")).ReadPixels());
        Assert.Empty(anna.Problems);
    }

    [Fact]
    public void A_downloaded_house_has_the_prints_of_the_toy_camera()
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            Print(anna);
            Leave(anna);
            Upload(anna, "Castle");
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        Assert.Single(Scenes.All<PolaroidCreator>());
        Assert.Empty(ben.Problems);
    }

    /// <summary>
    /// Anna makes one print while Zoe exists and one after she has been deleted. Only the first may
    /// show her, so Anna keeps two prints and Ben gets one.
    /// </summary>
    [Fact]
    public void Prints_that_may_show_a_deleted_photographed_friend_stay_at_home()
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe");
            Print(anna);
            anna.Play("""
                tap FirstLook/Sheet/Panel/Yes, wait 0.7, tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1
                tap Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 1
                """);
            Print(anna);
            Leave(anna);
            Upload(anna, "Castle");
            GoTo(anna, "Castle");
            // Holding back a print applies to the upload alone. In Anna's own house both must
            // still be there.
            Assert.Equal(2, Scenes.All<PolaroidCreator>().Count);
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        Assert.Single(Scenes.All<PolaroidCreator>());
        Assert.Empty(ben.Problems);
    }

    [Fact]
    public void Downloading_a_house_also_downloads_the_pack_of_its_items()
    {
        var content = OfferPack();
        using (var anna = Begin("anna", content))
        {
            DownloadPack(anna, "Rocket Yard");
            GoTo(anna, "Picnic");
            Assets.Get<SceneObject>("TinRocket").Copy(new Vector3(0, -2, 0)).Get<Draggable>()!.Spawned();
            anna.Run(2);
            Leave(anna);
            Upload(anna, "Picnic");
        }
        using var ben = Begin("ben", content);
        // Checks that Ben doesn't have the pack yet. Otherwise the rocket would be there anyway
        // and the test would say nothing about the download.
        Assert.False(Assets.Exists<SceneObject>("TinRocket"));
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Picnic 2"); // the game itself has a place called Picnic
        Assert.Single(Scenes.All<Draggable>(), static item => item.Name == "TinRocket");
        Assert.Empty(ben.Problems);
    }

    /// <summary>
    /// Here no item of the pack stands in the room. Only the shirt that Emma wears leads to the
    /// pack, so the upload has to look at the clothes of the characters as well.
    /// </summary>
    [Fact]
    public void Downloading_a_house_also_downloads_the_pack_of_its_clothes()
    {
        var content = OfferPack();
        using (var anna = Begin("anna", content))
        {
            DownloadPack(anna, "Rocket Yard");
            GoTo(anna, "Castle");
            Dress("Emma", "RocketShirt");
            Call(anna, "Emma");
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben", content);
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        Assert.Equal("RocketShirt", GetShirt(Assert.Single(Scenes.All<Character>(), static character => character.Object.IsActive)));
        Assert.Empty(ben.Problems);
    }

    /// <summary>
    /// The pack from OfferPack has an asset list, a skin and a template, but no place, although the
    /// content names one for it. So the game can't tell from the place whether the pack is there,
    /// and it has to remember this beyond a restart.
    /// </summary>
    [Fact]
    public void A_pack_without_a_place_still_counts_as_downloaded_after_a_restart()
    {
        var content = OfferPack();
        using (var anna = Begin("anna", content))
        {
            DownloadPack(anna, "Rocket Yard");
            anna.Quit();
        }
        using var restarted = Begin("anna", content);
        Assert.True(RemoteScenesList.HasDownloadedScene("Serialized_Yard"));
    }

    /// <summary>The pineapple is from another pack. Without it the house would name no pack, and Ben's game would load them all.</summary>
    [Fact]
    public void Downloading_a_house_also_downloads_the_pack_of_its_wallpaper()
    {
        using (var anna = Begin("anna"))
        {
            DownloadPack(anna, "Market");
            DownloadPack(anna, "Tree House");
            GoTo(anna, "Castle");
            Assets.Get<SceneObject>("Pineapple").Copy(new Vector3(0, -2, 0)).Get<Draggable>()!.Spawned();
            anna.Play("""
                tap FirstLook/Sheet/Panel/Yes, wait 0.7, tap Paint, wait 0.8
                tap Pages/TreeHouseWall, tap WallsAndFloors/Panel/Close, wait 2
                """);
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        // Exactly this wallpaper has to be on the walls, which needs the pack of the tree house
        // and not only that of the pineapple.
        Assert.Equal("TreeHouseWall", Scenes.All<Reskinner>().Find(static reskinner => reskinner.Name == "Walls")!.CurrentSkin!.Name);
        Assert.Empty(ben.Problems);
    }

    /// <summary>
    /// Ben already has a friend called Milo, so the one from the house gets another name there. Then Ben uploads the house again.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("ChildHoodie")]
    public void Downloading_a_house_also_downloads_the_pack_of_its_characters(string? shirt)
    {
        using (var anna = Begin("anna"))
        {
            DownloadPack(anna, "Market");
            DownloadPack(anna, "Moon");
            GoTo(anna, "Castle");
            Assets.Get<SceneObject>("Pineapple").Copy(new Vector3(0, -2, 0)).Get<Draggable>()!.Spawned();
            // With null, Milo wears what he comes with, so only the character himself can lead to
            // his pack. With a hoodie, his clothes are saved too and have to arrive with him under
            // whatever name he gets.
            if (shirt is not null) Dress("Milo", shirt);
            Call(anna, "Milo");
            Leave(anna);
            Upload(anna, "Castle");
        }
        using (var ben = Begin("ben"))
        {
            ben.Play("""
                scene Serialized_Shop, wait 2, tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1
                tap DressingRoom/Room/Sheet/Done, wait 0.5, type Milo, tap Submit, wait 2
                """);
            DownloadAndFindMilo(ben);
            Leave(ben);
            // Ben shares the house in which Milo has been renamed. Carl has no data yet, so his
            // game has to find the pack from what Ben's game has written, not from Anna's name for
            // the character.
            Upload(ben, "Castle");
        }
        using var carl = Begin("carl");
        DownloadAndFindMilo(carl);

        void DownloadAndFindMilo(Playroom game)
        {
            // Takes the first entry instead of asserting a single one, as Ben has shared the house
            // as well by the time Carl looks.
            Download(game, ListScenes(game)[0]);
            GoTo(game, "Castle");
            // Ben's guest has a name that only begins with Milo, because his own friend has taken
            // the plain one. Single also fails if that friend has got into the house.
            var guest = Assert.Single(
                Scenes.All<Character>(),
                static character => character.Object.IsActive && character.GetName().StartsWith("Milo", StringComparison.Ordinal));
            if (shirt is not null) Assert.Equal(shirt, GetShirt(guest));
            Assert.Empty(game.Problems);
        }
    }

    [Fact]
    public void A_downloaded_house_has_both_a_friend_and_a_dressed_guest_with_the_same_name()
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            anna.Play("""
                tap FirstLook/Sheet/Panel/Yes, wait 0.7, tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7
                tap CellPreset_Girl, wait 1, tap DressingRoom/Room/Sheet/Done, wait 0.5, type Milo, tap Submit, wait 2
                """);
            Leave(anna);
            // The pack comes after Anna has made a friend called Milo. Its own Milo therefore
            // meets a name already in use, and MakeForPackCharacter gives the name by which he can
            // be dressed and called.
            DownloadPack(anna, "Moon");
            GoTo(anna, "Castle");
            var guest = UniqueNames.MakeForPackCharacter("Milo");
            Dress(guest, "ChildRainbowJacket");
            Call(anna, guest);
            Leave(anna);
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        Download(ben, Assert.Single(ListScenes(ben)));
        GoTo(ben, "Castle");
        // The friend and the guest must both be there. If the names were mixed up on the way, one
        // would replace the other and the count would be 1.
        Assert.Equal(2, Scenes.All<Character>().Count(static person => person.Object.IsActive));
        Assert.Empty(ben.Problems);
    }

    [Theory]
    [InlineData(true)] // the player cancels
    [InlineData(false)] // the connection fails
    public void A_cancelled_or_failed_house_download_leaves_no_files(bool isCancelled)
    {
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            Upload(anna, "Castle");
        }
        using var ben = Begin("ben");
        var scene = ListScenes(ben)[0];
        var ends = 0;
        var errors = 0;
        Action? cancel = null;
        DIYObjectDownloader.OnDownloadStartedEvent += (_, stop, _) => cancel = stop;
        DIYSceneDownloader.OnSceneDownloadCancelledEvent += () => ends++;
        DIYObjectDownloader.OnDownloadEndedEvent += end => errors += end.IsError ? 1 : 0;
        // Waits until an item that belongs to the house has arrived, so that there is something to
        // clean up. Cancelling before that would leave no files in any case.
        DIYObjectDownloader.OnFinishedDownloadingDataEvent += (_, _, isSceneObject) =>
        {
            if (!isSceneObject) return;
            if (isCancelled) cancel!();
            else Server.DisposeAsync().AsTask().Wait();
        };
        Scenes.First<DIYSceneDownloader>()!.Initialize(scene, "Castle");
        ben.RunUntil(() => ends > 0);
        // The cancelled event has to come exactly once in both cases. An error is counted only
        // when the connection fails: a player who cancels gets (1, 0), a lost connection gives (1,
        // 1).
        Assert.Equal((1, isCancelled ? 0 : 1), (ends, errors));
        AssertNothingSaved("Castle");
        Assert.Empty(ben.Problems);
    }

    /// <summary>A friend with only some of her pictures would look wrong, and the next attempt would add her a second time.</summary>
    [Fact]
    public void A_crash_during_a_house_download_leaves_the_whole_house_or_nothing()
    {
        string house;
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            MakeToy(new Pixel(200, 40, 40, 255));
            PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe");
            Dress("Vessa", "ChildRainbowJacket");
            Call(anna, "Vessa");
            anna.Run(2);
            Leave(anna);
            Upload(anna, "Castle");
            house = ListScenes(anna)[0];
        }
        using (var ben = Begin("ben"))
        {
            GoTo(ben, "Shed");
            PhotoStudio.Photograph(V3B.Preset.Small, "Zoe"); // this friend must stay
            ben.Run(2);
            Leave(ben);
        }
        const int all = int.MaxValue;
        var before = ListSaved("ben");
        // An undisturbed download gives the list to compare with. It starts from the same data of
        // Ben as the killed ones do.
        var after = DownloadUntilKilled("whole", house, all, default);
        // Makes sure that a complete download really saves a lot. If both lists were nearly equal,
        // the comparison below could hardly notice half a house.
        Assert.True(after.Count > before.Count + 10);
        // The fixed seed repeats the same numbers of items and delays in each run. The moment
        // within the other process still varies, since that process runs at its own speed.
        var random = new Random(1);
        for (var kill = 0; kill < (RandomGames.IsLong ? 200 : 3); kill++)
        {
            // Kills after 0 to 4 items and 0 to 59 ms more, so some kills hit the fetching and
            // others the saving.
            var items = random.Next(5);
            var delay = TimeSpan.FromMilliseconds(random.Next(60));
            var found = DownloadUntilKilled($"kill{kill}", house, items, delay);
            // Only two results are allowed: everything as before, or everything as after a
            // complete download. The message lists what a half-saved house has added and what it
            // lacks.
            Assert.True(found.SequenceEqual(before) || found.SequenceEqual(after), $"""
                Killed {delay.TotalMilliseconds} ms after item {items}
                Added:   {string.Join(", ", found.Except(before))}
                Missing: {string.Join(", ", after.Except(found))}
                """);
        }
    }

    /// <summary>The gallery would refuse the house, and endless waiting wouldn't tell the player why.</summary>
    [Fact]
    public void A_house_with_too_many_items_is_not_uploaded_and_the_reason_is_shown()
    {
        using var anna = Begin("anna");
        anna.Play("""
            tap ToScenes, wait 0.5, tap New, wait 0.7, type Castle, tap Submit, expect scene Serialized_DIY_Scene
            wait 0.7, tap FirstLook/Sheet/Panel/Yes, wait 0.4, tap Home, expect scene Main, wait 1.7
            """);
        // The file is replaced after the player has left the house, because leaving saves the room
        // and would overwrite it. The card of the house already exists then, so the upload can be
        // started from it as usual.
        var items = Enumerable.Repeat(new BaseData { name = "Cup" }, 3001);
        new GameDataFile("diy_Castle_gameData", GameDataFile.Destination.PersistentStorage)
            .Write(GameSerializer.GameDataToBytes(new GameData { objects = [.. items] }));
        anna.Play("""
            tap OwnSceneCard/Card/Upload, wait 0.8, tap Guides/Next, wait 0.6, tap GiveAway/Sheet/Panel/Yes
            expect visible TooFull, wait 0.6, tap GiveAway/Sheet/Panel/Done, expect gone GiveAway/Sheet
            """);
        Assert.Empty(ListScenes(anna));
        Assert.Empty(anna.Problems);
    }

    /// <summary>Any program can write a house, and a thousand friends in one place would freeze the game.</summary>
    [Fact]
    public void A_character_saved_twice_in_a_house_appears_only_once()
    {
        using var anna = Begin("anna");
        GoTo(anna, "Castle");
        Call(anna, "Emma");
        PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe");
        anna.Run(2);
        Leave(anna);
        var file = new GameDataFile("diy_Castle_gameData", GameDataFile.Destination.PersistentStorage);
        // Writes the list of objects twice in a row, so Emma and Zoe each occur twice. This has to
        // follow Leave, whose saving would otherwise restore the single list.
        file.ReadRecord<GameData>(room =>
            file.Write(GameSerializer.GameDataToBytes(new GameData { objects = [.. room!.objects!, .. room.objects!] })));

        GoTo(anna, "Castle");
        Assert.Equal(["Emma", $"Zoe#{UserInfo.User_ID}"], Scenes.All<Character>().Select(static person => person.GetName()).Order());
        Assert.Empty(anna.Problems);
    }

    /// <summary>The player can cancel in any frame, both while uploading and while fetching.</summary>
    [Fact]
    public void Uploads_and_downloads_can_be_cancelled_in_any_frame()
    {
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            // The twelve cancelled attempts come first. The complete upload that follows has to
            // work in spite of whatever they have left in the game and the gallery.
            UploadAndCancel(anna, "Castle");
            Upload(anna, "Castle");
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        var scene = ListScenes(ben)[0];
        DownloadAndCancel(ben, scene);
        // The last attempt in DownloadAndCancel may have completed before it could be cancelled.
        // Downloading again then would add a second house, so this is done only if the house is
        // still missing.
        if (!UploadedObjectLibrary.IsDownloaded(scene, isScene: true)) Download(ben, scene);
        GoTo(ben, "Castle");
        // A third toy would mean that a cancelled attempt had left something behind and a later
        // one had added it again.
        Assert.Equal(2, Scenes.All<DIYObject>().Count(static item => item.Type == DiyObjectType.Draggable && !item.IsInGame));
        Assert.Empty(ben.Problems);
    }

    /// <summary>The record of the toy has to go as well, or the game would believe that the toy is still here.</summary>
    [Fact]
    public void A_toy_that_a_full_disk_could_not_save_can_be_downloaded_again()
    {
        string toy;
        using (var anna = Begin("anna"))
        {
            BuildWithTwoToys(anna, "Castle");
            Upload(anna, "Castle");
            toy = UploadedObjectLibrary.GetOnlineObjectID("Robot", isScene: false)!;
        }
        using (var ben = Begin("ben"))
        {
            using var full = new FullDisk(DataFolder.Path, ["UploadedObjectData"]);
            DownloadToy(ben);
            // Quits while the disk is still full, as full is disposed only at the end of the
            // block. What the game saves on quitting therefore meets the full disk too.
            ben.Quit();
        }
        using (var ben = Begin("ben"))
        {
            Assert.False(UploadedObjectLibrary.IsDownloaded(toy, isScene: false));
            DownloadToy(ben);
        }
        using (Begin("ben")) Assert.Equal($"Robot#{UserInfo.User_ID}", OwnCreations.FindLocalName(toy));
        // Now the pictures are lost while the record is complete. RemoveMissingEntries has to drop
        // the record, so that the toy no longer counts as downloaded.
        foreach (var file in Directory.GetFiles(Path.Combine(Folder, "ben", "SavedPictures"))) File.Delete(file);
        using var restarted = Begin("ben");
        OwnCreations.RemoveMissingEntries();
        Assert.False(UploadedObjectLibrary.IsDownloaded(toy, isScene: false));

        void DownloadToy(Playroom game)
        {
            var isDownloaded = false;
            // Waits for an end without an error in both uses. On the full disk the transfer itself
            // must therefore succeed, and only the saving is disturbed.
            DIYObjectDownloader.OnDownloadEndedEvent += end => isDownloaded = !end.IsError;
            Scenes.First<SaveDownloadedObjects>()!.StartDownload(toy, "Robot");
            game.RunUntil(() => isDownloaded);
        }
    }

    [Theory]
    [InlineData("Grocery Store Pack", "Serialized_Theme_Market")]
    [InlineData("Empty House 2", "Serialized_DIY_House_TreeHouse")]
    [InlineData("Empty House 5", "Serialized_DIY_House_Burrow")]
    public void Packs_can_be_downloaded_by_the_names_that_uploaded_houses_use(string name, string place)
    {
        using var anna = Begin("anna");
        anna.Run(1);
        DownloadPack(anna, name);
        anna.Play($"scene {place}, expect scene {place}");
        Assert.Empty(anna.Problems);
    }

    [Fact]
    public void A_photographed_character_can_be_uploaded_alone_and_again_after_a_change()
    {
        using var anna = Begin("anna");
        anna.Play("scene Serialized_Home");
        PhotoStudio.Photograph(V3B.Preset.Small, "Zoe");
        anna.Run(1.5);
        anna.Play("tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1");
        UploadZoe("insert");
        anna.Play("expect visible WithGallery/Given, expect gone WithGallery/Give");
        // Needed for the second round as well: the state would still be uploaded, and the wait in
        // UploadZoe would end before anything had been sent.
        UploadedObjectLibrary.RemoveFromLibrary("Zoe", isScene: false); // as editing her does
        anna.Play("tap Return, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1");
        UploadZoe("update");
        Assert.Empty(anna.Problems);

        void UploadZoe(string operation)
        {
            // Read before the upload, which may change it. At first there is no record, so the id
            // is empty and an insert is expected. The second time it is the id from the gallery,
            // and the update has to name it, or Zoe would be listed twice.
            var id = UploadedObjectLibrary.GetOnlineObjectID("Zoe", isScene: false) ?? "";
            anna.Play("tap Give, wait 0.5, tap PersonGift/Sheet/Panel/Yes");
            anna.RunUntil(static () => UploadedObjectLibrary.GetState("Zoe", isScene: false) == "uploaded");
            Assert.Equal(
                (operation, id),
                (CreateObjectUploadData.LastObjectUploadedData!.operation_type,
                    CreateObjectUploadData.LastObjectUploadedData.user_image_id));
            anna.Play("wait 2, tap GiftOnItsWay/Sheet/Panel/Play, wait 0.5");
        }
    }

    /// <summary>Only the pictures that the game has shown were repaired before the upload.</summary>
    [Fact]
    public void A_damaged_photo_is_repaired_before_it_is_uploaded()
    {
        using var anna = Begin("anna");
        anna.Play("scene Serialized_Home");
        PhotoStudio.Photograph(V3B.Preset.Small, "Zoe");
        anna.Run(1.5);
        // Keeps the bytes of each picture by its path before the files are damaged, for the
        // comparison at the end.
        var intact = Directory.GetFiles(DataFolder.Resolve("SavedPictures")).ToDictionary(static file => file, File.ReadAllBytes);
        anna.Play("tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1");
        foreach (var (file, content) in intact)
        {
            byte[] damaged = [.. content];
            // Clears 8 bytes in the middle and keeps the length, so the damage can't be noticed by
            // the size: in a file of 1000 bytes, those at 500 to 507.
            damaged.AsSpan(damaged.Length / 2, 8).Clear();
            File.WriteAllBytes(file, damaged);
        }
        anna.Play("tap Give, wait 0.5, tap PersonGift/Sheet/Panel/Yes");
        anna.RunUntil(static () => UploadedObjectLibrary.GetState("Zoe", isScene: false) == "uploaded");

        var uploaded = CreateObjectUploadData.LastObjectUploadedData!.images;
        // Each picture sent has to equal the intact file byte by byte. An image that merely looks
        // alike, or a picture that wasn't there before, fails.
        Assert.All(uploaded, picture =>
            Assert.Equal(Convert.ToBase64String(intact[DataFolder.Resolve(picture.name)]), picture.image));
    }

    /// <summary>The gallery has one page for all characters made from photos.</summary>
    [Theory]
    [InlineData("Puppet", 0)]
    [InlineData("JumpingJack", 8)]
    public void Characters_cut_out_by_a_window_are_listed_in_the_gallery(string button, int partsOfPaper)
    {
        using (var anna = Begin("anna"))
        {
            anna.Play("scene Serialized_Home");
            PhotoStudio.Enter(anna);
            PhotoStudio.Show("Camera", "person-medium.png");
            anna.Play($"tap Everybody, wait 0.7, tap New, wait 0.7, tap {button}, wait 0.5, tap Shutter, wait 0.5, tap Done, wait 0.7");
            // The jumping jack is made of several parts, so the button for the next part is
            // pressed eight times before the figure is done. The puppet needs none of this.
            for (var part = 0; part < partsOfPaper; part++) anna.Play("tap NextPart, wait 0.6");
            anna.Play("""
                wait 2, tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1
                tap Give, wait 0.5, tap PersonGift/Sheet/Panel/Yes
                """);
            // Nobody has typed a name here, so the character is found under the one that the game
            // gives by itself.
            anna.RunUntil(static () => UploadedObjectLibrary.GetState("Friend1", isScene: false) == "uploaded");
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        ben.Play("""
            scene Serialized_Home, tap Everybody, wait 1, tap PeoplePage/Panel/ToGallery
            wait 1, tap Sheet/Tabs/Photos, wait 1, expect visible ThingCard
            """);
    }

    /// <summary>The gallery has no tabs of their own for sofas and shelves.</summary>
    [Theory]
    [InlineData(DiyObjectType.Sofa, "ChairsTab")]
    [InlineData(DiyObjectType.Shelf, "TablesTab")]
    public void Photographed_sofas_and_shelves_are_listed_in_the_gallery(DiyObjectType type, string tab)
    {
        using (var anna = Begin("anna"))
        {
            GoTo(anna, "Castle");
            var piece = MakeToy(new Pixel(200, 40, 40, 255), type).Get<DIYObject>()!;
            // Starts the upload directly instead of through the pages of the game, with insert and
            // no id, as for a toy that the gallery doesn't know yet. The test is about where the
            // piece is listed, which Ben's game checks through the tabs.
            Scenes.First<CreateObjectUploadData>()!.CreateObjectData(new(piece.FileNames, piece.Name, type, "insert", null, null));
            anna.RunUntil(static () => UploadedObjectLibrary.IsUploaded("Robot", isScene: false));
            Assert.Empty(anna.Problems);
        }
        using var ben = Begin("ben");
        GoTo(ben, "Farm");
        ben.Play($"""
            wait 1, tap FirstLook/Sheet/Panel/Yes, wait 0.5, tap Things, wait 1
            tap ToGallery, wait 1, tap {tab}, wait 1, tap ThingCard, wait 0.7, tap Thing/Sheet/Panel/Get, wait 1
            tap Thing/Sheet/Panel/Play, wait 1, expect visible CellRobot
            """);
        Assert.Empty(ben.Problems);
    }

    /// <summary>Writes content that names an additional place, and a network folder with its pack.</summary>
    private string OfferPack()
    {
        var content = Path.Combine(Folder, "content");
        // Creates the content folder along with the network folder in it.
        var network = Directory.CreateDirectory(Path.Combine(Folder, "content", "network")).FullName;
        Directory.CreateDirectory(Path.Combine(content, "assets"));
        File.WriteAllText(Path.Combine(content, "assets", "yard.json"), """
            {
              "RemoteSceneData": {
                "Rocket Yard": {
                  "sceneName": "Serialized_Yard", "remoteKey": "yard", "label": "yard", "assetList": "Yard", "subSkinsDBs": ["Yard"]
                }
              },
              "SubSkinsDB": { "Yard": { "skinDB": "ChildTops", "skinRefs": ["RocketShirt"] } }
            }
            """);
        File.WriteAllText(Path.Combine(network, "scene-availability.json"), """{ "otherScenes": ["Rocket Yard"] }""");
        // The pack has the asset list, the shirt and the rocket, while the content above only
        // names them. So they are missing in a game until it has downloaded the pack.
        var zip = TestPacks.Make(
            ("assets/yard.json", """
                {
                  "AssetList": { "Yard": {} },
                  "Skin": { "RocketShirt": { "skinName": "RocketShirt", "model": "vessa", "wear": { "torso": "tee" } } }
                }
                """),
            ("templates/yard.json", """{ "TinRocket": { "extends": "movable", "Box": { "size": [0.5, 0.5] } } }"""));
        File.WriteAllBytes(Path.Combine(network, "yard.zip"), zip);
        // Size and hash are taken from the finished bytes of the zip, so the description always
        // matches the pack, even if its content is changed here.
        var hash = Convert.ToHexStringLower(SHA256.HashData(zip));
        File.WriteAllText(
            Path.Combine(network, "yard.json"), $$"""{ "yard": { "file": "yard.zip", "size": {{zip.Length}}, "hash": "{{hash}}" } }""");
        return content;
    }

    /// <summary>
    /// Runs the download as a routine of the DIYSceneDownloader, so a scene that has one must be
    /// live, as after Begin or Leave. The extra half second lets the game react to the new content.
    /// </summary>
    private static void DownloadPack(Playroom game, string name)
    {
        var download = Scenes.First<DIYSceneDownloader>()!.StartRoutine(RemoteSceneDownloader.DownloadPack(name));
        game.RunUntil(() => download.IsDone);
        game.Run(0.5);
    }

    /// <summary>
    /// Opens the game of one player. The name stands for a data folder below Folder: another name
    /// gives a player with data of their own, and the same name continues where the last game
    /// stopped. Both settings are written before the first two seconds run, so that age check and
    /// terms don't stand in the way. The caller has to dispose the game before beginning another
    /// one.
    /// </summary>
    private Playroom Begin(string child, params string[] content)
    {
        var game = new Playroom(OptionsFor(child, content));
        Settings.SetInt(StorageKeys.AGE_VERIFICATION_DONE, 1);
        Settings.SetInt(StorageKeys.TERMS_ACCEPTED, 1);
        game.Run(2);
        return game;
    }

    /// <summary>Deletes uploads from the gallery's database, as if an older backup had been restored.</summary>
    private void DeleteFromDatabase(params string[] ids)
    {
        using var database = new SqliteConnection($"Data Source={Store.FileIn(Path.Combine(Folder, "gallery"))}");
        database.Open();
        using var command = new SqliteCommand($"delete from items where id in ('{string.Join("', '", ids)}')", database);
        // The number of deleted rows must equal the number of ids. An id that isn't in the
        // database would otherwise go unnoticed, and the test would check a loss that never
        // happened.
        Assert.Equal(ids.Length, command.ExecuteNonQuery());
    }

    private static void GoTo(Playroom game, string scene)
    {
        // The name comes before the scene is loaded, as the scene is the same for all houses and
        // has no other hint which one to show. A name without a saved house gives a new one, which
        // is how the tests build theirs.
        DIYSceneCoordinator.SetCurrentDIYSceneName(scene, isDiyHouse: false);
        new SceneObject("Way").Add<SceneNavigator>().LoadScene(Scene);
        game.RunUntil(static () => Scenes.Active.Name == Scene);
        game.WaitForRoom();
    }

    /// <summary>
    /// Both toys are made as Robot and differ in colour, so the game has to give the second another
    /// name. The house is saved on leaving, so it can be uploaded right afterwards, also by a later
    /// game of the same player.
    /// </summary>
    private static void BuildWithTwoToys(Playroom game, string scene)
    {
        GoTo(game, scene);
        MakeToy(new Pixel(200, 40, 40, 255));
        game.Run(1);
        MakeToy(new Pixel(200, 240, 40, 255));
        game.Run(2);
        Leave(game);
    }

    private static void Leave(Playroom game)
    {
        // Outside a house there may be no serializer, as after a visit to the shop. Then there is
        // nothing to save and only the change of the scene remains.
        Scenes.First<DIYSceneSerializer>()?.SaveImmediate(); // as the home button does
        new SceneObject("Way").Add<SceneNavigator>().LoadScene("Main");
        // Main may be active while the change is still going on. Uploads and downloads look for
        // their components in the live scenes, so the change has to be complete.
        game.RunUntil(static () => Scenes.Active.Name == "Main" && !Scenes.IsChanging);
        game.Run(1);
    }

    /// <summary>
    /// Fails if the name is missing or occurs twice, so each use also checks that the character is
    /// unique.
    /// </summary>
    private static Character FindCharacter(string name) => Scenes.All<Character>().Single(character => character.GetName() == name);

    private static string? GetShirt(Character person) =>
        person.Get<CharacterCustomizer>()!.GetSkin(CharacterCustomizationData.CustomizationType.Top)?.Name;

    /// <summary>
    /// Saves the clothes under the name of a character instead of changing one in the room. The
    /// tests do this before Call, so that the character comes in already wearing them.
    /// </summary>
    private static void Dress(string name, string shirt) =>
        CharacterCustomizationMenu.Instance!.Serializer.SaveCustomization(
            name, CharacterCustomizationData.CustomizationType.Top, Assets.Get<Skin>(shirt));

    /// <summary>
    /// The spawner's method can show or hide, so this is meant for a character that isn't in the
    /// room yet. The two seconds let her arrive before she is dressed, given something or saved.
    /// </summary>
    private static void Call(Playroom game, string name)
    {
        Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        game.Run(2);
    }

    private static void PutIntoHand(Character person, SceneObject toy) =>
        person.Object.AllBelow<HoldPoint>()[0].Snap(toy.Get<Snappable>()!);

    /// <summary>
    /// Makes a square of one colour, 60 by 60, hence 3600 pixels. The name is always Robot: the
    /// tests rely on the clash of names between players and between toys.
    /// </summary>
    private static SceneObject MakeToy(Pixel color, DiyObjectType type = DiyObjectType.Draggable) =>
        ToyMaking.Make(Picture.FromPixels(60, 60, [.. Enumerable.Repeat(color, 3600)]), "Robot", type);

    /// <summary>Makes a print of the toy camera.</summary>
    private static void Print(Playroom game)
    {
        var photo = Picture.FromPixels(60, 60, [.. Enumerable.Repeat(PrintColor, 3600)]);
        PolaroidSerializer.Instance!.CreatePolaroidPrefabInstance(photo, Vector3.Zero);
        game.Run(2);
    }

    private static void Upload(Playroom game, string scene)
    {
        var isUploaded = false;
        // Subscribes before the upload begins, so that a quick end isn't missed. Only the end of
        // an upload without an error counts: after a failure the flag stays false, and the wait
        // goes on instead of reporting success.
        DIYObjectUploader.OnUploadEndedEvent += end => isUploaded = end is { IsError: false, IsDownloading: false };
        BeginUpload(scene);
        game.RunUntil(() => isUploaded);
    }

    private static void BeginUpload(string scene)
    {
        DIYSceneCoordinator.SetCurrentDIYSceneName(scene, isDiyHouse: false);
        // The list is static and may still hold pictures from an earlier visit or upload. It is
        // emptied first, so the house is sent with exactly one picture, a blank one of 96 by 72.
        DIYSceneCoordinator.CurrentDiySceneSprites.Clear();
        DIYSceneCoordinator.CurrentDiySceneSprites.Add(Picture.FromPixels(96, 72, new Pixel[96 * 72]));
        Scenes.First<GenerateSceneUploadData>()!.CreateGameData();
    }

    /// <summary>Cancels the upload of a house several times, each time a frame later.</summary>
    private static void UploadAndCancel(Playroom game, string scene)
    {
        Action? cancel = null;
        DIYObjectUploader.OnUploadStartedEvent += (_, stop, _) => cancel = stop;
        DIYSceneCoordinator.SetCurrentDIYSceneName(scene, isDiyHouse: false);
        // Waits 0, 1/30, 2/30 up to 11/30 of a second before cancelling. In the first pass no time
        // goes by, so the started event must already have provided the action to cancel. The 0.07
        // seconds afterwards let the game clean up before the next attempt.
        for (var frames = 0; frames < 12; frames++)
        {
            Scenes.First<GenerateSceneUploadData>()!.CreateGameData();
            game.Run(frames / 30.0);
            cancel!();
            game.Run(0.07);
        }
    }

    /// <summary>Cancels the download of a house, each time a frame later, until the house arrives before that.</summary>
    private static void DownloadAndCancel(Playroom game, string id)
    {
        Action? cancel = null;
        DIYObjectDownloader.OnDownloadStartedEvent += (_, stop, _) => cancel = stop;
        // Waits from 0 up to 24/30 of a second. The house may arrive within that time, and then
        // there is nothing left to cancel, so the method returns with the house in place. The
        // caller has to be ready for both results.
        for (var frames = 0; frames < 25; frames++)
        {
            Scenes.First<DIYSceneDownloader>()!.Initialize(id, "Castle");
            game.Run(frames / 30.0);
            if (UploadedObjectLibrary.IsDownloaded(id, isScene: true)) return;
            cancel!();
            game.Run(0.07);
            // Checked after each attempt, so a failure shows at the first frame in which
            // cancelling leaves something, not only at the end.
            AssertNothingSaved("Castle");
        }
    }

    private static void AssertNothingSaved(string scene)
    {
        var pictures = DataFolder.Resolve("SavedPictures");
        // The folder may not exist yet, and GetFiles would throw then. The check suits only a
        // player without pictures of their own, as it can't tell those from downloaded ones.
        Assert.Empty(Directory.Exists(pictures) ? Directory.GetFiles(pictures) : []);
        Assert.False(SerDes.Exists($"diy_{scene}_gameData", isPersistentData: true));
    }

    /// <summary>Lets another process fetch a house with a copy of Ben's data, kills it, and returns what is saved afterwards.</summary>
    /// <param name="itemCount">The number of items that arrive before the kill.</param>
    private List<string> DownloadUntilKilled(string copy, string house, int itemCount, TimeSpan delay)
    {
        var from = Path.Combine(Folder, "ben");
        var to = Path.Combine(Folder, copy);
        // Each run gets its own copy, so Ben's folder stays as it was and all runs start from the
        // same state. The name of the copy must be new, as File.Copy throws if the target exists.
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
        // Starts the assembly of the tests itself through dotnet. The name of the class comes
        // first among its arguments, followed by the folder and the house that Download takes.
        string[] arguments = [typeof(SharingTests).Assembly.Location, nameof(HouseDownloadProcess), to, house];
        using var downloader = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        for (var line = 0; line <= itemCount; line++)
            if (downloader.StandardOutput.ReadLine() is null or HouseDownloadProcess.End) break;
        Thread.Sleep(delay);
        downloader.Kill();
        // Waits until the process is gone, so that it can't change any files while they are being
        // listed.
        downloader.WaitForExit();
        return ListSaved(copy);
    }

    /// <summary>Returns the names of all saved pictures and rooms, and the contents of the records of items and characters.</summary>
    private List<string> ListSaved(string child)
    {
        // Points the static DataFolder to the wanted copy, because Path and Resolve below refer to
        // the open folder. No game may be running in this process at that time.
        DataFolder.Open(Path.Combine(Folder, child));
        var made = Directory.GetFiles(DataFolder.Path, "diy_*").Concat(Directory.GetFiles(DataFolder.Resolve("SavedPictures")))
            .Concat(Directory.GetFiles(DataFolder.Path, "*.JSON"));
        string[] records = ["UploadedObjectData", "customization_data.json", "preset_char_data.json", "diyObjectData_Draggable.json"];
        // The names are sorted, so two lists can be compared whatever order the disk returns. The
        // records are split at the commas, so a difference shows up as single entries instead of
        // whole files. Names beginning with a dot are left out, and records that don't exist add
        // nothing.
        return
        [
            .. made.Select(static file => Path.GetFileName(file)).Where(static file => file[0] != '.').Order(),
            .. records.Select(DataFolder.Resolve).Where(File.Exists)
                .SelectMany(static file => File.ReadAllText(file).Split(',', StringSplitOptions.RemoveEmptyEntries))
        ];
    }

    /// <summary>
    /// Asks the server instead of the game's own records, so the result shows what the gallery
    /// really offers. The game has to run meanwhile, as the request is answered while its frames go
    /// by.
    /// </summary>
    private List<string> ListScenes(Playroom game)
    {
        var request = new WebRequest($"{Server.Address}scenes/Scene/10/0", GalleryHost.Authorization);
        game.RunUntil(() => request.Reply.IsDone);
        return JsonText.Read<GalleryForSceneInfo>(request.Reply.Result!.Text)!.data.ConvertAll(static card => card.scene_id);
    }

    private static void Download(Playroom game, string id)
    {
        var isDownloaded = false;
        DIYSceneDownloader.OnSceneDownloadedEvent += () => isDownloaded = true;
        // The name given here is the same for each house and doesn't decide what it is called
        // afterwards: the house shared as Picnic is found as Picnic 2, not as a castle.
        Scenes.First<DIYSceneDownloader>()!.Initialize(id, "Castle");
        game.RunUntil(() => isDownloaded);
    }
}
