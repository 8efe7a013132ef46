/*
 * Checks that a touch reaches the object that is seen at a place. Each test opens a Playroom with
 * the game's content, waits until the room is ready, and puts or makes objects in it. It then asks
 * InputHandler which collider is hit at a position in the world, without playing a gesture. A hit
 * counts for the whole object even if the collider belongs to one of its parts.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Diy.People;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Tests.App;

public sealed class TouchTests
{
    /// <param name="x">Where the object is touched, relative to the middle of its lower edge.</param>
    [Theory]
    [InlineData("Vessa", -0.8f, 2.2f)] // a pigtail
    [InlineData("Maya", -0.7f, 0.6f)] // a wheel
    [InlineData("Nina", -0.95f, 3.7f)] // the brim of her hat
    [InlineData("MicStand", 0.45f, 2)] // the microphone
    [InlineData("BallPit", 0, 1.3f)]
    [InlineData("Bathtub", -1, 2.3f)] // the foam
    [InlineData("Cauldron", 0, 1.8f)]
    [InlineData("VegetableBed", 0, 1.1f)]
    [InlineData("WashingMachine", 0.4f, 2.2f)] // the buttons
    public void Objects_can_be_touched_wherever_they_are_visible(string template, float x, float y)
    {
        using var room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        room.WaitForRoom();
        var thing = room.Put(template, 0, -4);
        Assert.True(IsTouchedAt(thing, thing.Position + new Vector3(x, y, 0)));
    }

    /// <param name="x">Where Vessa's pigtails are touched, relative to the middle between her feet.</param>
    [Theory]
    [InlineData(-0.8f, 2.2f, "Vessa")]
    [InlineData(-0.9f, 2.9f, "Piano")] // an empty corner of their picture
    public void Pigtails_in_front_of_furniture_respond_only_where_they_are_visible(float x, float y, string expected)
    {
        using var room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        room.WaitForRoom();
        // The piano's lower edge is higher than Vessa's feet, so she stands in front of it. The
        // second case touches y = -4 + 2.9 = -1.1, which is 2.1 above that edge, and has to pass
        // through her picture to the piano.
        room.Put("Piano", 0, -3.2f);
        var vessa = room.Put("Vessa", 0, -4);
        // The collider may belong to a part, so the start of the path is compared, which names the
        // whole object. If nothing is hit, the path is null and the assertion fails.
        var touched = InputHandler.Instance!.GetCurrentHitForPosition(vessa.Position + new Vector3(x, y, 0)).Collider?.Object;
        Assert.StartsWith(expected, touched?.Path, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(DiyObjectType.Table)]
    [InlineData(DiyObjectType.StaticBG)]
    public void Photographed_furniture_can_be_tapped_like_any_other(DiyObjectType type)
    {
        using var room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        room.WaitForRoom();
        var piece = ToyMaking.Make(Picture.FromPixels(40, 40, new Pixel[1600]), "Mine", type);
        // The new piece is still in the hands of the placer and must be confirmed before it is
        // tested as part of the room.
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        room.Run(1);
        Assert.True(IsTouchedAt(piece, new Vector3(piece.Get<Box>()!.Center, 0)));
    }

    [Fact]
    public void An_enlarged_head_of_a_photographed_character_can_be_touched_at_its_edge()
    {
        using var room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        PhotoStudio.Enter(room);
        var teddy = PhotoStudio.Photograph(V3B.Preset.Toy);
        room.Run(2);
        var rig = teddy.Get<CreateCharacterFromImages>()!;
        var head = TransformData.OnParent(rig.GetBodyPart("Head")!);
        // Only the scale changes; the rest of the placement is kept. The point one unit to the
        // left of the head's position is touched only if the collider grows along with the
        // picture.
        rig.PhotoCharacter.SetPlacement("Head", head with { scale = 2 * head.scale });
        Assert.True(IsTouchedAt(teddy, rig.GetBodyPart("Head")!.Position + new Vector3(-1, 0, 0)));
    }

    /// <summary>
    /// False if nothing is hit, because the comparison of null with true fails.
    /// </summary>
    private static bool IsTouchedAt(SceneObject thing, Vector3 position) =>
        InputHandler.Instance!.GetCurrentHitForPosition(position).Collider?.Object.IsBelow(thing) == true;
}
