using System.Numerics;
using Game.App.Touch;
using Game.Tests.Behaviours;

namespace Game.Tests.App;

public sealed class TouchTests
{
    /// <param name="x">Where the object is touched, relative to the middle of its lower edge.</param>
    [Theory]
    [InlineData("Vessa", -0.8f, 2.2f)] // a pigtail
    [InlineData("Maya", -0.7f, 0.6f)] // a wheel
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
        var touched = InputHandler.Instance!.GetCurrentHitForPosition(thing.Position + new Vector3(x, y, 0)).Collider?.Object;
        Assert.True(touched?.IsBelow(thing));
    }

    /// <param name="x">Where Vessa's pigtails are touched, relative to the middle between her feet.</param>
    [Theory]
    [InlineData(-0.8f, 2.2f, "Vessa")]
    [InlineData(-0.9f, 2.9f, "Piano")] // an empty corner of their picture
    public void Pigtails_in_front_of_furniture_respond_only_where_they_are_visible(float x, float y, string expected)
    {
        using var room = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        room.WaitForRoom();
        room.Put("Piano", 0, -3.2f);
        var vessa = room.Put("Vessa", 0, -4);
        var touched = InputHandler.Instance!.GetCurrentHitForPosition(vessa.Position + new Vector3(x, y, 0)).Collider?.Object;
        Assert.StartsWith(expected, touched?.Path, StringComparison.Ordinal);
    }
}
