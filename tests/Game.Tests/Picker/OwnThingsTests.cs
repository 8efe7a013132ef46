/*
 * Checks how the catalogue, the open place and its saved data follow when a player's creations are
 * added, called and deleted. Make connects the three parts that a listed creation needs: a Maker
 * that can build it, an entry in the library and an announcement with a picture. Tests then tap
 * its cell or spawn it from code, let time pass and look for it by its id. Deletion starts from an
 * object, the library or the page of characters, and must reach the remaining copies from there.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Picker;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.Picker;

/// <summary>Tests that what players made from photos is listed beside the game's own items, for as long as they keep it.</summary>
public sealed class OwnThingsTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent);

    public OwnThingsTests()
    {
        room.WaitForRoom();
        // Allows a little more time after the place is ready, before a test adds anything to the
        // catalogue.
        room.Run(0.5);
    }

    /// <summary>
    /// The playroom is closed first, then the makers are taken off the static list, so that the
    /// next test doesn't find them. Most tests register one type or none, so the other removals
    /// must do no harm.
    /// </summary>
    public void Dispose()
    {
        room.Dispose();
        foreach (var type in (DiyObjectType[])[DiyObjectType.Draggable, DiyObjectType.MultiCharacter])
            DiyCreatorList.Remove(new Maker(type, ""));
    }

    [Fact]
    public void A_new_own_toy_is_listed_in_the_catalogue_until_the_toy_is_deleted()
    {
        // From here on the toy can be chosen in the catalogue, but there is none in the room yet.
        Make(DiyObjectType.Draggable, "Ball", "Robot#me", "Robbie");
        ObjectCreator.AnnounceSpawned(DiyCreatorList.Create(DiyObjectType.Draggable, "Robot#me")!);
        room.Run(1);

        room.Play("tap CellRobot, wait 1.5");
        var toys = Scenes.All<DIYObject>().FindAll(static thing => thing.Name == "Robot#me");
        Assert.Equal(2, toys.Count); // the toy that was made, and the one from the catalogue
        // The last match is taken as the toy from the catalogue, since it was added after the
        // announced one.
        var toy = toys[^1];
        Assert.True(toy.Get<Draggable>()!.CanBePickedUp);

        toy.Delete();
        room.Run(0.2);
        // The list of own objects must be empty, because the robot was its only entry.
        Assert.Empty(ObjectPicker.ObjectInstance!.GetButtons(ObjectPickerRoom.DIY, ObjectType.Object));
        // Disables all buttons, as a tutorial does when it begins.
        foreach (var page in ObjectPicker.ObjectInstance!.Object.AllBelow<ObjectPickerSection>(inactiveToo: true))
            page.DisableSectionButtons();
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// The gallery offers to play with a toy that is already here. The catalogue then has to show it, whichever page is open.
    /// </summary>
    [Fact]
    public void The_catalogue_scrolls_to_the_own_toy_that_the_gallery_asks_for()
    {
        // Produces the ids Robot0#me to Robot15#me under one shown name, enough that the first
        // cell isn't in view without scrolling.
        for (var number = 0; number < 16; number++) Make(DiyObjectType.Draggable, "Ball", $"Robot{number}#me", "Robbie");
        room.Play("tap Things, wait 0.8, expect visible CellBread");
        // The toy is asked for by the part of its id before the sign, while the page with the
        // bread is open, so the catalogue must change the page as well as scroll.
        ObjectPicker.ObjectInstance!.Get<ObjectPickerRedesigned>()!.ShowOwnItem("Robot0");
        room.Run(1);
        room.Play("tap CellRobot0, wait 1"); // fails if the cell can't be seen without scrolling
        Assert.Single(Scenes.All<DIYObject>(), static thing => thing.Name == "Robot0#me");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Deleting_an_own_toy_removes_its_copies_from_hands_and_baskets()
    {
        Make(DiyObjectType.Draggable, "Ball", "Robot#me", "Robbie");
        // The two calls must stay separate: each returns the robot found last, and that is the new
        // one only directly after its spawning.
        var held = Put();
        var kept = Put();
        var hand = room.Put("Vessa", 2, -3).FindBelow<HoldPoint>()!;
        var basket = room.Put("TrainWagon", -2, -3);
        room.Run(1);
        // Places the robot in the hand directly, without a finger. The result is checked because
        // the later test for an empty hand needs a hand that was full.
        Assert.True(held.Get<Snappable>()!.SetSnapPoint(hand, false));
        // Lets go 0.6 above the wagon's position, so that the robot ends up inside it.
        room.Drag(kept, basket.Position.Flat() + new Vector2(0, 0.6f));
        room.Run(1);
        Assert.Single(InBasket());

        // Deletes through the held copy; the kept one is never touched by the test and must
        // disappear by itself.
        held.Get<DIYObject>()!.Delete();
        room.Run(0.2);
        Assert.False(hand.HasSnappables);
        Assert.Empty(InBasket());
        Assert.Empty(room.Problems);

        // Compiles the save data again at each call, so the two checks see the state before and
        // after the deletion. It throws if the place holds no wagon or more than one.
        static IEnumerable<BaseData> InBasket() =>
            Scenes.First<GameSerializer>()!.CompileGameData().objects!.Single(static thing =>
                thing.name == "TrainWagon").containerData!.objects!;

        SceneObject Put()
        {
            ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Draggable, "Robot#me", dragOnSpawn: false);
            room.Run(1);
            return Scenes.All<DIYObject>().FindAll(static thing => thing.Name == "Robot#me")[^1].Object;
        }
    }

    /// <summary>The item on the chair may be a present for a full page, which is never given again.</summary>
    [Fact]
    public void Deleting_a_chair_from_another_place_keeps_the_item_on_the_chair()
    {
        var chair = ToyMaking.Make(
            Picture.FromPixels(400, 300, Enumerable.Repeat(new Pixel(200, 90, 60), 400 * 300).ToArray()), "Chair", DiyObjectType.Chair);
        // The chair is still being placed after it was made, so this finishes the placing before
        // anything is put on it.
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        var unicorn = room.Put("Unicorn", 0, -3).Get<Snappable>()!;
        Assert.True(unicorn.SetSnapPoint(chair.FindBelow<SnapPoint>(), reParent: false));
        room.Play("wait 1, tap Home, expect scene Main");

        // The house is closed at this point, so the deletion goes through the library, by type and
        // name, instead of through an object in the room.
        DIYObjectLibrary.Instance!.Delete(DiyObjectType.Chair, chair.Name);
        room.Play("scene Serialized_DIY_House_EmptyHouse, wait 1, expect visible Unicorn");
        Assert.DoesNotContain(Scenes.All<DIYObject>(), static piece => piece.Type == DiyObjectType.Chair);
        // After loading, the place is searched for faults in general, because a removed chair
        // could leave something behind that the two checks above don't notice.
        Assert.Null(RandomPlayTests.FindFault());
    }

    [Fact]
    public void Every_type_of_own_item_has_a_list_in_the_catalogue()
    {
        // Closed pages are included, since the buttons for own items need not be visible when the
        // test begins.
        var lists = ObjectPicker.ObjectInstance!.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true)
            .FindAll(static kind => kind.Room == ObjectPickerRoom.DIY).ConvertAll(static kind => kind.GetObjectType());
        var kinds = Scenes.All<ObjectCreator>().ConvertAll(static maker => maker.Template.Get<ObjectCategory>()!.RoomType);
        Assert.Contains(ObjectType.Shelf, kinds);
        // Subset expects the larger set first, so a type that can be made but has no list fails,
        // and a list without a maker doesn't.
        Assert.Subset(lists.ToHashSet(), kinds.ToHashSet());
    }

    [Fact]
    public void A_photographed_character_can_be_called_and_deleted_on_the_page_of_characters()
    {
        Make(DiyObjectType.MultiCharacter, "Mom", "Zoe#me", "Zoe");
        room.Run(0.5);
        room.Play("tap Everybody, wait 0.7, tap Made, wait 0.5");
        room.Play("tap CellZoe, wait 1.5");
        // Asks for the full id here, while the silhouette below is found by the part before the
        // sign.
        Assert.True(ObjectPickerDelegate.GetCharacterSpawner()!.HasSpawnedCharacter("Zoe#me"));

        Assert.True(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe")!.selected);

        room.Play("tap Hanger, wait 1");
        room.Play("tap Forget, wait 0.5");
        // The character is deleted only after the question has been answered with yes, so the
        // checks below follow this tap.
        room.Play("tap Farewell/Sheet/Panel/Yes, wait 1");
        Assert.False(ObjectPickerDelegate.GetCharacterSpawner()!.HasSpawnedCharacter("Zoe#me"));
        Assert.Null(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe"));
        // A dialog of another type counts as null here, so the check concerns the question alone.
        Assert.Null(IDialog.FindTopmost() is ConfirmOverlay open ? open : null);
        Assert.Empty(room.Problems);
    }

    /// <summary>One of the two may have been renamed, or have come with another player's house.</summary>
    [Fact]
    public void Deleting_a_character_keeps_another_one_whose_id_begins_with_the_same_name()
    {
        var spawner = ObjectPickerDelegate.GetCharacterSpawner()!;
        foreach (var (name, shownName) in new[] { ("Zoe#me", "Zoe"), ("Zoe#you", "Lily") })
        {
            Make(DiyObjectType.MultiCharacter, "Mom", name, shownName);
            room.Run(0.5);
            // Calls the character without a finger and without the animation, so both stand in the
            // place before one is deleted.
            spawner.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
            room.Run(1);
        }
        var page = ObjectPicker.CharacterInstance!;
        // Selects the button by its whole id. Single would throw if that id were listed twice.
        page.RemoveCharactersFromLists(page.CharacterPickerButtons.Single(static button => button.objectName == "Zoe#me"));
        // Comparing both answers as a pair shows in one message whether the wrong character went
        // or both did.
        Assert.Equal((false, true), (spawner.HasSpawnedCharacter("Zoe#me"), spawner.HasSpawnedCharacter("Zoe#you")));
    }

    /// <summary>
    /// Registers the maker before announcing the creation, so that a cell made from the
    /// announcement has something to create. The picture is one plain colour and needs 128 × 128 =
    /// 16384 pixels, as many as its size says.
    /// </summary>
    private static void Make(DiyObjectType type, string like, string name, string displayName)
    {
        DiyCreatorList.Add(new Maker(type, like));
        DIYObjectLibrary.Instance!.AddGameObjectData(type, null, name, isPreMade: false);
        var pixels = Enumerable.Repeat(new Pixel(240, 120, 60, 255), 128 * 128).ToArray();
        ObjectCreator.Announce(type, Picture.FromPixels(128, 128, pixels), name, displayName);
    }

    /// <summary>Makes items that count as the player's, but look like one of the game's.</summary>
    private sealed class Maker(DiyObjectType type, string like) : IDiyObjectCreator
    {
        public DiyObjectType DiyObjectType => type;

        /// <summary>
        /// Gives the copy its id twice, as the name of the object and in its DIYObject, where the
        /// tests look for it. The DIYObject is added only if the copied item has none. The result
        /// is inactive until the caller shows it.
        /// </summary>
        public SceneObject Create(IReadOnlyList<string>? fileNames, string name)
        {
            var thing = Assets.Get<SceneObject>(like).Copy();
            thing.Get<Base>()!.SetName(name);
            var made = thing.Get<DIYObject>() ?? thing.Add<DIYObject>();
            made.Initialize(name, type, []);
            made.RegisterClone();
            thing.Active = false;
            return thing;
        }
    }
}
