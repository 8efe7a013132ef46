/*
 * Takes pieces out of the object picker in a room that the player can arrange, and checks how they
 * are placed, selected and opened. The constructor loads the game's content with the built-in
 * packs, waits for the room and adds the premade lists to the library. Take then spawns a piece by
 * name, and StaticObjectPlacer or a played script handles it further.
 */
using Engine.Content;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.Behaviours.Furniture;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.UserScenes;

/// <summary>Takes furniture and stickers out of the catalogue, also those of packs.</summary>
public sealed class NewFurnitureTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_Scene", [Playroom.GameContent, .. BuiltInContent.Packs]);

    private static IReadOnlyList<PreMadeDiyObjectsList> Lists => Assets.GetAll<PreMadeDiyObjectsList>();

    public NewFurnitureTests()
    {
        // The room must be ready before the library's Instance is used.
        room.WaitForRoom();
        foreach (var list in Lists) DIYObjectLibrary.Instance!.AddPremadeObjects(list, isDownloaded: false);
    }

    public void Dispose()
    {
        // Problems that the game reported during a test make it fail here, even if its own checks
        // passed.
        Assert.Empty(room.Problems);
        room.Dispose();
    }

    [Fact]
    public void Every_piece_can_be_selected_again_after_it_was_placed()
    {
        var placer = Scenes.First<StaticObjectPlacer>()!;
        var missed = new List<string>();
        // A name that occurs in several lists is tried only once.
        foreach (var data in Lists.SelectMany(static list => list.InGameObjectsTypeData).DistinctBy(static data => data.objectName))
        {
            if (Assets.Get<SceneObject>(data.assetRef.Key!).Get<DIYStaticObject>() is null) continue; // carried, not placed
            var piece = Take(data.objectName, data.diyObjectType);
            // Confirm puts the new piece down and Show starts arranging again, so the tap has to
            // find the piece by its collider.
            placer.Confirm();
            placer.Show();
            room.RunFrame();
            room.Tap(piece.FindBelow<Collider>()!.Center);
            // Names are collected so that one run reports all pieces that can't be selected.
            if (placer.CurrentObject?.Object != piece) missed.Add(piece.Name);
            placer.Confirm();
            // A piece left behind could cover the next one and catch its tap.
            piece.Destroy();
        }
        Assert.Empty(missed);
    }

    [Theory]
    [InlineData("Cleats")]
    [InlineData("RootShelf")]
    public void New_furniture_for_the_wall_hangs_above_the_floor(string name) =>
        Assert.True(Take(name, DiyObjectType.Furniture).Get<Box>()!.Bounds.Min.Y > Scenes.First<Floor>()!.GetTopEdge());

    [Fact]
    public void A_rocket_that_lands_while_the_room_is_arranged_does_not_open_when_it_is_selected()
    {
        var rocket = Take("MoonRocket", DiyObjectType.Furniture);
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        // Arranging starts one second after the tap on the nose, and the wait of 8 gives the
        // rocket time to land. The last tap should only select it.
        room.Play("tap MoonRocket/Nose, wait 1, tap Arrange, wait 8, tap MoonRocket/Main/Closed, wait 0.2");
        Assert.False(rocket.Get<Door>()!.IsOpen);
    }

    private SceneObject Take(string name, DiyObjectType type)
    {
        // Without dragging, the piece isn't tied to a touch. The short run lets it settle into the
        // scene before it is returned.
        ObjectPicker.ObjectInstance!.SpawnObject(type, name, dragOnSpawn: false);
        room.Run(0.1);
        return ObjectPicker.ObjectInstance.LastSpawnedItem!;
    }
}
