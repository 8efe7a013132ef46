/*
 * Leaves a meadow through its Home exit and counts the save requests on the way to the main scene,
 * which must be exactly one.
 */
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.WorldModel;

public sealed class LeavingTests
{
    [Fact]
    public void APlaceIsSavedOnceOnTheWayOutThoughItsExitIsAlsoOneOfItsDoors()
    {
        using var meadow = new Playroom("Serialized_Theme_Meadow", Playroom.GameContent);
        meadow.WaitForRoom();
        var saves = 0;
        GameLogic.OnGameSaveRequestedEvent += () => saves++;

        meadow.Play("""
            tap Home
            expect scene Main
            """);

        Assert.Equal(1, saves);
    }
}
