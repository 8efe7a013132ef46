using System.Numerics;
using Game.Tests.Behaviours;

namespace Game.Tests.WorldModel;

public sealed class WaterTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void An_item_has_ripples_only_while_in_the_water()
    {
        room.Put("Pond", 0, 0);
        var duck = room.Put("Cup", 5, -3);
        for (var bath = 0; bath < 2; bath++)
        {
            room.Drag(duck, new Vector2(0, 2));
            room.Run(1.5);
            Assert.Single(duck.Children, static child => child.Name == "Ripple");
            room.Drag(duck, new Vector2(5, -3));
            room.Run(1.5);
            Assert.DoesNotContain(duck.Children, static child => child.Name == "Ripple");
        }
    }
}
