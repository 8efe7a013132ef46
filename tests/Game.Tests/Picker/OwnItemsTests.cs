/*
 * Adds items and characters to the catalogue as if a player had made them, then calls, stores and
 * deletes them and checks that the catalogue, the place and the saved data agree. AddToCatalogue
 * registers a CopyCreator, adds an entry to the library and announces the picture, after which the
 * catalogue can create copies of a template from the game. Some tests make a toy from a picture
 * with ToyMaking instead. An id such as Robot#me names the object itself, while its cell is called
 * CellRobot, without the ending.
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

/// <summary>Tests that items and characters made by players are listed in the catalogue until they are deleted.</summary>
public sealed class OwnItemsTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent);

    public OwnItemsTests()
    {
        room.WaitForRoom();
        room.Run(0.5);
    }

    /// <summary>
    /// The creators are registered through static methods and would outlive the playroom, so they
    /// are removed here. This also runs after tests that registered none, so removing a type that
    /// isn't there has to work.
    /// </summary>
    public void Dispose()
    {
        room.Dispose();
        foreach (var type in (DiyObjectType[])[DiyObjectType.Draggable, DiyObjectType.MultiCharacter])
            DiyCreatorList.Remove(new CopyCreator(type, ""));
    }

    [Fact]
    public void A_new_own_toy_is_listed_in_the_catalogue_until_the_toy_is_deleted()
    {
        AddToCatalogue(DiyObjectType.Draggable, "Ball", "Robot#me", "Robbie");
        // Listing the toy puts none into the room, so the first one is created and announced here.
        // The tap on the cell then adds the second.
        ObjectCreator.AnnounceSpawned(DiyCreatorList.Create(DiyObjectType.Draggable, "Robot#me")!);
        room.Run(1);

        room.Play("tap CellRobot, wait 1.5");
        var toys = Scenes.All<DIYObject>().FindAll(static item => item.Name == "Robot#me");
        Assert.Equal(2, toys.Count); // the toy that was made, and the one from the catalogue
        var toy = toys[^1];
        Assert.True(toy.Get<Draggable>()!.CanBePickedUp);

        // Deleting one toy deletes it as a creation, so its button must vanish although it was the
        // other copy that was announced.
        toy.Delete();
        room.Run(0.2);
        Assert.Empty(ObjectPicker.ObjectInstance!.GetButtons(ObjectPickerRoom.DIY, ObjectType.Object));
        // Disables all buttons, as a tutorial does when it begins.
        foreach (var page in ObjectPicker.ObjectInstance!.Object.AllBelow<ObjectPickerSection>(inactiveToo: true))
            page.DisableSectionButtons();
        // Covers the loop above as well: a section that still held the deleted button would have
        // to disable it there, on closed pages too.
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void The_number_of_copies_beside_an_own_toy_decreases_when_one_is_thrown_away()
    {
        // A picture needs one pixel for each point, here 40 × 40 = 1600.
        var toy = ToyMaking.Make(Picture.FromPixels(40, 40, Enumerable.Repeat(new Pixel(200, 90, 60), 1600).ToArray()), "Robot");
        room.Play("wait 1.5, key Escape, wait 0.5, tap Create, wait 0.5, tap 1, wait 0.5, expect visible OneThing/Sheet/Panel/Count");
        // Destroy takes away this one object, whereas Delete, used in other tests, removes the toy
        // from the catalogue and with it the other copies.
        toy.Destroy();
        room.Play("expect gone OneThing/Sheet/Panel/Count");
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    public void A_hand_holds_an_own_toy_at_its_lower_third_and_not_at_its_head(float angle)
    {
        // The picture is four times as high as wide, which puts the head and the lower third far
        // apart. After a quarter turn the sides are swapped, and the hand must still be at the
        // same share of the height.
        var toy = ToyMaking.Make(Picture.FromPixels(16, 64, new Pixel[1024]), "Robot");
        PhotoShape.Rotate(toy, angle);
        var hand = room.Put("Mom", 0, -4).FindBelow<HoldPoint>()!;
        hand.Snap(toy.Get<Snappable>());
        room.Run(1);
        var picture = PhotoShape.GetPicturePart(toy)!.Get<Sprite>()!.Bounds;
        // Expresses the hand's height as a share of the picture, 0 at the bottom and 1 at the top.
        // If the picture reaches from -2 to 2, a hand at -0.8 gives (-0.8 + 2) / 4 = 0.3.
        Assert.Equal(0.3f, (hand.Object.Position.Y - picture.Min.Y) / picture.Size.Y, 0.02f);
    }

    /// <summary>
    /// The gallery offers to play with a toy that is already here. The catalogue then has to show it, whichever page is open.
    /// </summary>
    [Fact]
    public void The_catalogue_scrolls_to_the_own_toy_that_the_gallery_asks_for()
    {
        // All sixteen share a shown name, so the catalogue can tell them apart only by id. Robot0
        // is listed first and the others follow, which makes the list long enough to need
        // scrolling.
        for (var number = 0; number < 16; number++) AddToCatalogue(DiyObjectType.Draggable, "Ball", $"Robot{number}#me", "Robbie");
        room.Play("tap Things, wait 0.8, expect visible CellBread");
        ObjectPicker.ObjectInstance!.Get<ObjectPickerRedesigned>()!.ShowOwnItem("Robot0");
        room.Run(1);
        room.Play("tap CellRobot0, wait 1"); // fails if the cell can't be seen without scrolling
        // AddToCatalogue puts no toy into the room, so the single one found must have come from
        // the tap.
        Assert.Single(Scenes.All<DIYObject>(), static item => item.Name == "Robot0#me");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Deleting_an_own_toy_removes_its_copies_from_hands_and_baskets()
    {
        AddToCatalogue(DiyObjectType.Draggable, "Ball", "Robot#me", "Robbie");
        var held = TakeRobot();
        var stored = TakeRobot();
        var hand = room.Put("Vessa", 2, -3).FindBelow<HoldPoint>()!;
        var basket = room.Put("TrainWagon", -2, -3);
        room.Run(1);
        Assert.True(held.Get<Snappable>()!.SetSnapPoint(hand, false));
        room.Drag(stored, basket.Position.Flat() + new Vector2(0, 0.6f));
        room.Run(1);
        // Makes sure that the toy really is in the basket; otherwise the check for an empty basket
        // after the deletion would prove nothing.
        Assert.Single(GetBasketContents());

        // Called on the toy in the hand, but the copy in the basket has to go too.
        held.Get<DIYObject>()!.Delete();
        room.Run(0.2);
        Assert.False(hand.HasSnappables);
        Assert.Empty(GetBasketContents());
        Assert.Empty(room.Problems);

        // Reads the contents from freshly compiled save data, so the test sees what would be
        // stored with the place. The wagon must occur exactly once there.
        static IEnumerable<BaseData> GetBasketContents() =>
            Scenes.First<GameSerializer>()!.CompileGameData().objects!
                .Single(static item => item.name == "TrainWagon").containerData!.objects!;

        SceneObject TakeRobot()
        {
            // No finger is down, so the toy is spawned without being dragged. The last match is
            // then taken as the new one, because earlier copies have the same name.
            ObjectPicker.ObjectInstance!.SpawnObject(DiyObjectType.Draggable, "Robot#me", dragOnSpawn: false);
            room.Run(1);
            return Scenes.All<DIYObject>().FindAll(static item => item.Name == "Robot#me")[^1].Object;
        }
    }

    /// <summary>The item on the chair may be a present for a full page, which is never given again.</summary>
    [Fact]
    public void Deleting_a_chair_from_another_place_keeps_the_item_on_the_chair()
    {
        var photo = Picture.FromPixels(400, 300, Enumerable.Repeat(new Pixel(200, 90, 60), 400 * 300).ToArray());
        var chair = ToyMaking.Make(photo, "Chair", DiyObjectType.Chair);
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        var unicorn = room.Put("Unicorn", 0, -3).Get<Snappable>()!;
        Assert.True(unicorn.SetSnapPoint(chair.FindBelow<SnapPoint>(), reParent: false));
        // Leaves the house before the chair is deleted, so the chair has to be removed from a
        // place that isn't open, and the unicorn must survive when that place is loaded again.
        room.Play("wait 1, tap Home, expect scene Main");

        DIYObjectLibrary.Instance!.Delete(DiyObjectType.Chair, chair.Name);
        room.Play("scene Serialized_DIY_House_EmptyHouse, wait 1, expect visible Unicorn");
        Assert.DoesNotContain(Scenes.All<DIYObject>(), static piece => piece.Type == DiyObjectType.Chair);
        Assert.Null(RandomPlayTests.FindFault());
    }

    [Fact]
    public void Every_type_of_own_item_has_a_list_in_the_catalogue()
    {
        var listedTypes = ObjectPicker.ObjectInstance!.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true)
            .FindAll(static button => button.Room == ObjectPickerRoom.DIY).ConvertAll(static button => button.GetObjectType());
        var ownTypes = Scenes.All<ObjectCreator>().ConvertAll(static creator => creator.Template.Get<ObjectCategory>()!.RoomType);
        // Guards the next check, which would pass without testing anything if no creators were
        // found.
        Assert.Contains(ObjectType.Shelf, ownTypes);
        // The first set is the larger one: each type that can be made needs a list, but a list may
        // exist for a type without a creator.
        Assert.Subset(listedTypes.ToHashSet(), ownTypes.ToHashSet());
    }

    [Fact]
    public void A_photographed_character_can_be_called_and_deleted_on_the_page_of_characters()
    {
        AddToCatalogue(DiyObjectType.MultiCharacter, "Mom", "Zoe#me", "Zoe");
        room.Run(0.5);
        room.Play("tap Everybody, wait 0.7, tap Made, wait 0.5, tap CellZoe, wait 1.5");
        // The spawner knows the character by its full id, the catalogue by the part before the
        // sign.
        Assert.True(ObjectPickerDelegate.GetCharacterSpawner()!.HasSpawnedCharacter("Zoe#me"));
        Assert.True(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe")!.selected);

        room.Play("tap Hanger, wait 1, tap Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 1");
        Assert.False(ObjectPickerDelegate.GetCharacterSpawner()!.HasSpawnedCharacter("Zoe#me"));
        Assert.Null(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe"));
        // The cast also gives null for another kind of dialog, so this fails only if the question
        // about deleting is still on top.
        Assert.Null(IDialog.FindTopmost() as ConfirmOverlay);
        Assert.Empty(room.Problems);
    }

    /// <summary>Characters without a type stay visible on every tab, but don't count.</summary>
    [Fact]
    public void Deleting_the_last_character_on_a_tab_shows_all_others_even_if_one_has_no_type()
    {
        AddToCatalogue(DiyObjectType.MultiCharacter, "Mom", "Zoe#me", "Zoe");
        room.Run(0.5);
        var catalogue = ObjectPicker.CharacterInstance!;
        // Takes the type away from Noah. If he were counted, the tab would not seem empty after
        // Zoe's deletion, and Mom would stay hidden.
        catalogue.GetSilhouette("Noah")!.CharacterGO!.Get<TypeOfCharacter>()!.Destroy();
        room.Play("tap Everybody, wait 0.7, tap Made, wait 0.5");
        Assert.False(catalogue.GetSilhouette("Mom")!.Object.Active);
        catalogue.RemoveCharactersFromLists(catalogue.GetSilhouette("Zoe")!);
        Assert.True(catalogue.GetSilhouette("Mom")!.Object.Active);
    }

    /// <summary>One of the two may have been renamed, or have come with another player's house.</summary>
    [Fact]
    public void Deleting_a_character_keeps_another_one_whose_id_begins_with_the_same_name()
    {
        var spawner = ObjectPickerDelegate.GetCharacterSpawner()!;
        // Both ids begin with Zoe, so removal by that part alone would hit both characters. The
        // shown names differ, as they do after a renaming.
        foreach (var (name, shownName) in new[] { ("Zoe#me", "Zoe"), ("Zoe#you", "Lily") })
        {
            AddToCatalogue(DiyObjectType.MultiCharacter, "Mom", name, shownName);
            room.Run(0.5);
            spawner.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
            room.Run(1);
        }
        var page = ObjectPicker.CharacterInstance!;
        page.RemoveCharactersFromLists(page.CharacterPickerButtons.Single(static button => button.objectName == "Zoe#me"));
        Assert.Equal((false, true), (spawner.HasSpawnedCharacter("Zoe#me"), spawner.HasSpawnedCharacter("Zoe#you")));
    }

    /// <summary>
    /// The announcement comes last, when the creator and the library entry for the id exist. Tests
    /// call this repeatedly for one type, so a creator may be added again for a type that already
    /// has one.
    /// </summary>
    private static void AddToCatalogue(DiyObjectType type, string template, string name, string displayName)
    {
        DiyCreatorList.Add(new CopyCreator(type, template));
        DIYObjectLibrary.Instance!.AddGameObjectData(type, null, name, isPreMade: false);
        var pixels = Enumerable.Repeat(new Pixel(240, 120, 60, 255), 128 * 128).ToArray();
        ObjectCreator.Announce(type, Picture.FromPixels(128, 128, pixels), name, displayName);
    }

    /// <summary>Creates items that count as made by the player, but are copies of a template.</summary>
    private sealed class CopyCreator(DiyObjectType type, string template) : IDiyObjectCreator
    {
        public DiyObjectType DiyObjectType => type;

        /// <summary>
        /// Copies the template and marks the copy as a creation with the given id. A template that
        /// already has a DIYObject keeps it, others get one. The file names are ignored, and the
        /// item is returned inactive, so whoever asked for it has to show it.
        /// </summary>
        public SceneObject Create(IReadOnlyList<string>? fileNames, string name)
        {
            var item = Assets.Get<SceneObject>(template).Copy();
            item.Get<Base>()!.SetName(name);
            var ownItem = item.Get<DIYObject>() ?? item.Add<DIYObject>();
            ownItem.Initialize(name, type, []);
            ownItem.RegisterClone();
            item.Active = false;
            return item;
        }
    }
}
