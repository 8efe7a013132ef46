/*
 * Plays the same 60 random moves twice in a saved place and expects equal logs. Play starts a
 * Random with the same seed each time and notes every move with the positions that follow it, so
 * the comparison shows the first move after which two games differ.
 */
using Engine.Objects;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

/// <summary>Faults that random play finds can only be examined if the same moves lead to them again.</summary>
public sealed class ReplayTests
{
    [Theory]
    [InlineData("Serialized_Home")]
    [InlineData("Serialized_Theme_Garden")]
    [InlineData("Serialized_Cafe")]
    public void The_same_moves_lead_to_the_same_positions(string place) => Assert.Equal(Play(place), Play(place));

    private static List<string> Play(string place)
    {
        var random = new Random(1);
        using var room = new Playroom(place, Playroom.GameContent);
        room.WaitForRoom();
        var states = new List<string>();
        for (var move = 0; move < 60; move++)
        {
            var description = RandomPlayTests.Play(room, random);
            room.Run(random.NextDouble() * 0.5);
            // This query is lazy, but the Join below runs it before the next move changes the
            // positions.
            var positions = Scenes.All<Base>(inactiveToo: true).Select(static item => $"{item.Name} {item.Object.Position}");
            states.Add($"{description}: {string.Join(", ", positions)}");
        }
        return states;
    }
}
