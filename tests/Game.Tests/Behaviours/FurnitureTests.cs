using Engine.Objects;
using Game.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

public sealed class FurnitureTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_lamp_goes_through_its_reactions_tap_by_tap()
    {
        var lamp = room.Put("Lamp", 0, -3);
        var seen = new List<(bool, bool)>();
        for (var tap = 0; tap < 4; tap++)
        {
            room.Play("tap Lamp");
            seen.Add((lamp.Child("Red")!.Active, lamp.Child("Green")!.Active));
        }
        Assert.Equal([(true, false), (true, true), (false, false), (true, false)], seen);
    }

    [Fact]
    public void Behind_a_closed_door_nothing_can_be_taken()
    {
        room.Put("Fridge", 0, -3);
        room.Play("tap Closed");
        room.Put("Cup", 0, 0);
        room.Play("tap Open, drag Cup to 5 -3, wait 1.5, expect Cup on Fridge");
        room.Play("tap Closed, drag Cup to 5 -3, wait 1.5, expect Cup at 5 -3");
    }
}
