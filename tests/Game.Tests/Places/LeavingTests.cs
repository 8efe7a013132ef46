using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Touch;
using Game.Map.Starting;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.Behaviours;

namespace Game.Tests.Places;

public sealed class LeavingTests
{
    /// <summary>The home button uses the place's own navigator, and a link uses another one. Both notify the place.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_place_is_saved_once_whichever_way_the_player_leaves(bool withHomeButton)
    {
        using var meadow = new Playroom("Serialized_Theme_Meadow", Playroom.GameContent);
        meadow.WaitForRoom();
        var saves = 0;
        GameLogic.OnGameSaveRequestedEvent += () => saves++;

        if (withHomeButton) meadow.Play("tap Home");
        else new SceneObject("Link").Add<SceneNavigator>().LoadScene("Main");
        meadow.Play("expect scene Main");

        Assert.Equal(1, saves);
    }

    /// <summary>In other tests, the game waits for each load before it runs a frame. Here it runs as it does for players.</summary>
    [Fact]
    public void A_place_keeps_running_without_errors_while_the_next_one_is_built()
    {
        using var game = new Playroom("Serialized_Home", Playroom.GameContent);
        foreach (var next in new[] { "Serialized_Shop", "Serialized_Bedroom", "Serialized_Theme_Garden" })
        {
            game.WaitForRoom();
            Scenes.Load(next);
            while (Scenes.IsChanging) GameLoop.RunFrame(0.001f);
            Assert.Equal(next, Scenes.Active.Name);
        }
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(GameFabricator.State.FabricatingScene)]
    [InlineData(GameFabricator.State.Done)]
    public void A_failure_to_build_a_place_opens_the_main_menu_and_keeps_other_save_files(GameFabricator.State lastState)
    {
        using var game = new Playroom("Serialized_Theme_Meadow", Playroom.GameContent);
        game.WaitForRoom();
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        Scenes.Load("Serialized_Home");
        while (Scenes.IsChanging || Scenes.First<GameFabricator>()?.state != lastState) game.RunFrame();
        // As if something in the place could never be loaded.
        if (lastState == GameFabricator.State.Done) Scenes.First<GameLogic>()!.StopAllRoutines();
        else Scenes.First<GameFabricator>()!.StopAllRoutines();

        game.Run(10);
        Assert.Equal(GameLogic.GameState.Loading, Scenes.First<GameLogic>()!.CurrentState);
        game.Run(30);

        Assert.Equal("MainMenu", Scenes.Active.Name);
        Assert.Equal("", MainMenuSceneNavigator.GetLastVisitedScene());
        Assert.True(File.Exists(DataFolder.Resolve("Theme_Meadow_gameData")));
    }

    /// <summary>If a room were saved before all items are loaded, the missing ones would be lost.</summary>
    [Fact]
    public void A_failed_navigation_does_not_enable_input_while_a_place_is_being_built()
    {
        using var game = new Playroom("Serialized_Home", Playroom.GameContent);
        var isBuilt = false;
        GameLogic.onLoadedEvent += () => isBuilt = true;
        Scenes.First<SceneNavigator>()!.LoadScene("Serialized_Nowhere");
        while (!isBuilt)
        {
            Assert.Equal(
                (GameLogic.GameState.Loading, false), (Scenes.First<GameLogic>()!.CurrentState, InputHandler.Instance!.EnableInputs));
            game.RunFrame();
        }
        game.WaitForRoom();
    }
}
