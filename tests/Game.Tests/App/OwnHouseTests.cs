/*
 * Plays in the player's own house, quits, and checks that a link leads back to the same house with
 * its contents. Two games run one after the other on the same temporary data folder, which is all
 * that connects them. The first spawns a sun hat and the second is started with a link and has to
 * find it.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;

namespace Game.Tests.App;

public sealed class OwnHouseTests : IDisposable
{
    private const string House = "Serialized_DIY_House_EmptyHouse";

    private readonly string data = Directory.CreateTempSubdirectory("house").FullName;

    public void Dispose() => Directory.Delete(data, true);

    /// <summary>From the map and by a link it is the same house, also when another place of the player's own was open in between.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("Castle")]
    public void ALinkLeadsIntoTheHouseThatWasPlayedIn(string? openedBefore)
    {
        // This block has to end before the second game starts, so that the first one has finished
        // with the shared folder.
        using (var game = Start(link: null))
        {
            game.RunUntil(() => game.Game.IsReadyForInput);
            DIYSceneCoordinator.SetCurrentDIYSceneName("House_EmptyHouse", isDiyHouse: true); // as its plot on the map does
            game.Play($"scene {House}");
            WaitForHouse(game);
            // Spawned is called by hand because no finger drags the copy out. Running on and
            // quitting lets the house be stored with the hat in it.
            Assets.Get<SceneObject>("SunHat").Copy(new Vector3(0, -4, 0)).Get<Draggable>()!.Spawned();
            game.Run(2);
            game.Quit();
        }
        using (var game = Start($"brisklet://vessasworld?{House}/0,0/"))
        {
            // Selects another place before the house is ready. The link has to lead to the house's
            // own data all the same, or the hat would be missing.
            if (openedBefore is not null) DIYSceneCoordinator.SetCurrentDIYSceneName(openedBefore, isDiyHouse: false);
            WaitForHouse(game);
            Assert.NotNull(Scenes.Named("SunHat"));
        }
    }

    /// <summary>
    /// The scene's name alone isn't enough: GameLogic has to be running as well before the contents
    /// can be relied on. The wait is limited to 60.
    /// </summary>
    private static void WaitForHouse(HeadlessGame game) => game.RunUntil(static () => Scenes.Active.Name == House && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running }, 60);

    private HeadlessGame Start(string? link) => new(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent], DataFolder = data, Link = link });
}
