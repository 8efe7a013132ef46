/*
 * Checks how the library keeps track of the copies of furniture, and what happens to items when
 * the furniture that holds them goes away. Each test puts objects into a `Playroom`, lets time run
 * so that they fall or are forgotten, and then looks at parents, activity and the library's lists.
 * The last tests need no objects in the room: they ask the lists of ready-made objects and default
 * names directly.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Game.Behaviours.Furniture;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Saving;

namespace Game.Tests.WorldModel;

public sealed class DIYObjectLibraryTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly DIYObjectLibrary library;

    /// <summary>
    /// The room is made by its field initializer and so exists before the library is added to it.
    /// The short run lets the new library start before a test creates furniture.
    /// </summary>
    public DIYObjectLibraryTests()
    {
        library = new SceneObject("Library").Add<DIYObjectLibrary>();
        Assets.Get<SceneToPremadeObjectsList>("Places").Initialize();
        room.Run(0.1);
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void Every_copy_has_an_id_of_its_own()
    {
        var one = PutStool(-4);
        var other = PutStool(4);
        Assert.NotEqual(one.Get<Serialized>()!.GetID(), other.Get<Serialized>()!.GetID());
        Assert.Equal([one, other], library.GetClones(DiyObjectType.Chair, "Stool")!);
        one.Destroy();
        // A destroyed copy leaves the library's list only after the room has run on.
        room.Run(0.1);
        Assert.Equal([other], library.GetClones(DiyObjectType.Chair, "Stool")!);
    }

    [Fact]
    public void An_item_on_deleted_furniture_falls_and_can_be_picked_up()
    {
        var stool = PutStool(0);
        var cup = room.Put("Cup", 0, -2.7f);
        // The cup must have landed on the stool first. Otherwise its fall below would not come
        // from the deletion.
        Assert.True(cup.IsBelow(stool));

        stool.Get<DIYObject>()!.Delete();
        room.Run(2);

        Assert.False(stool.Active);
        Assert.True(cup is { IsActive: true, Parent: null });
        Assert.True(cup.Get<Draggable>()!.CanBePickedUp);
        Assert.False(library.HasGameObject(DiyObjectType.Chair, "Stool"));
    }

    /// <summary>Items on both shelves fall out although the door is closed, but the cup stays in its bag.</summary>
    [Fact]
    public void Removing_a_closed_fridge_drops_the_items_inside()
    {
        var fridge = room.Put("Fridge", 0, -2.5f);
        // The door has to be open for items to be put inside. The apple at height 0.5 and the bag
        // at -1.5 land on different shelves, and the cup is put just above the bag to fall into
        // it.
        fridge.Get<Door>()!.Open();
        var apple = room.Put("Apple", -0.9f, 0.5f);
        var bag = room.Put("Bag", 0.5f, -1.5f);
        var cup = room.Put("Cup", 0.5f, -1.2f);
        Assert.True(apple.IsBelow(fridge) && bag.IsBelow(fridge) && cup.IsBelow(bag));
        fridge.Get<Door>()!.Close();

        // The items must be let go before the fridge is switched off, because children of an
        // inactive object are inactive too.
        HeldItems.DropAll(fridge);
        fridge.Active = false;
        room.Run(2);

        Assert.Equal((null, null), (apple.Parent, bag.Parent));
        Assert.All([apple, bag, cup], static item => Assert.True(item.IsActive && item.Get<Draggable>()!.CanBePickedUp));
        Assert.True(cup.IsBelow(bag));
    }

    [Fact]
    public void A_place_without_its_own_list_offers_the_objects_for_all_places()
    {
        var places = Assets.Get<SceneToPremadeObjectsList>("Places");
        Assert.Equal(
            "Stool",
            Assert.Single(Assert.Single(places.GetPremadeObjects("Elsewhere"))
                .GetObjects(ObjectPickerRoom.Kitchen, ObjectType.Chair)).objectName);
        // An empty place name gets the list for all places as well, and asking that list for a
        // kind it doesn't hold gives an empty result instead of an error.
        Assert.Empty(places.GetPremadeObjects("")[0].GetObjects(ObjectPickerRoom.Bedroom, ObjectType.Bed));
        Assert.Empty(places.GetBasePremadeObjects());
    }

    /// <summary>
    /// Gaps aren't filled: with Toy1 and Toy3 taken the expected name is Toy4, although Toy2 is
    /// free.
    /// </summary>
    [Theory]
    [InlineData("Toy1")]
    [InlineData("Toy2", "Toy1")]
    [InlineData("Toy4", "Toy1", "Toy3")]
    public void The_default_name_of_a_new_item_is_not_taken(string expected, params string[] taken) =>
        Assert.Equal(expected, Assets.Get<DiyDefaultNames>("Names").GetDefaultNameFor(DiyObjectType.Draggable, taken.ToHashSet()));

    /// <summary>
    /// Goes through the same creator list as the game, so that the copy is registered in the
    /// library with an id.
    /// </summary>
    private SceneObject PutStool(float x)
    {
        var stool = DiyCreatorList.Create(DiyObjectType.Chair, "Stool")!;
        stool.Position = new Vector3(x, -4.5f, 0);
        return stool;
    }
}
