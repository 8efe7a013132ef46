using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Snapping;

[assembly: NotForPacks("Game.Diy.AugmentedReality")]
[assembly: NotForPacks("Game.Diy.Imaging")]
[assembly: NotForPacks("Game.Diy.People")]
[assembly: NotForPacks("Game.Gallery")]
[assembly: NotForPacks("Game.Post")]

namespace Game;

/// <summary>The game as its host sees it.</summary>
public sealed class DollsHouse : IGame
{
    public DollsHouse() => NameLayers();

    public string Title => "Doll's House";

    public string Icon => "ui/icon-home";

    public string FirstScene => "Start";

    /// <summary>Screens, lessons and talks can be touched while the world can't.</summary>
    public bool IsReadyForInput => !Scenes.IsChanging && !LoadingScreen.IsAnyShown && !InputHandler.Flights.Any;

    public void Start(string? link)
    {
        LaunchIntent.Link = link;
        Notice.WatchDisk();
        Sessions.Begin();
    }

    public void Follow(string link)
    {
        if (ProcessDeepLinkManager.Instance is { } links) links.FollowDuringPlay(link);
        else BeginAnew(link);
    }

    /// <summary>A game that began in one of its places has nobody yet who understands links.</summary>
    private void BeginAnew(string link)
    {
        LaunchIntent.Link = link;
        new SceneObject("Link").Add<SceneNavigator>().LoadScene(FirstScene);
    }

    /// <summary>The layers have their names before anything is read: content speaks of them.</summary>
    private static void NameLayers()
    {
        SortingLayers.Set(
            World.STATIC_BG_SORTING_LAYER, World.INTERACTIVE_BG_SORTING_LAYER, World.FOREGROUND_SORTING_LAYER, World.CHARACTERS_SORTING_LAYER,
            World.SELECTED_SORTING_LAYER, World.ACTIVE_MIC_SORTING_LAYER, World.HELD_SORTING_LAYER, World.DRAGGED_HELD_SORTING_LAYER, "MenuBackground");
        Layers.SetNames("Default", "Floor", "Surface", "ObjectPicker");
    }

    /// <summary>The table below a cup, the peg that a hat hangs on, the floor.</summary>
    public SceneObject? HolderOf(SceneObject thing)
    {
        if (thing.Get<Snappable>()?.CurrentSnapPoint is { } point) return point.GetParentBase()?.Object ?? point.Object;
        return thing.Parent?.FindAbove<Base>()?.Object ?? thing.Get<Draggable>()?.LandedSurface.Alive()?.Object;
    }
}
