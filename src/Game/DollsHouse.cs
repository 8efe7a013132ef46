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
[assembly: NotForPacks("Game.GalleryClient")]

namespace Game;

/// <summary>Starts the game in the engine and answers the engine's questions about it.</summary>
public sealed class DollsHouse : IGame
{
    public DollsHouse() => NameLayers();

    public string Title => "Doll's House";

    public string Icon => "ui/icon-home";

    public string FirstScene => "Start";

    /// <summary>
    /// Doesn't depend on <see cref="InputHandler.EnableInputs"/>, since screens, tutorials and dialogues accept touches even while
    /// the world doesn't.
    /// </summary>
    public bool IsReadyForInput => !Scenes.IsChanging && !LoadingScreen.IsAnyShown && !InputHandler.CameraMotions.Any;

    public void Start(string? link)
    {
        LaunchIntent.Link = link;
        Notice.ReportFileErrors();
        Sessions.Begin();
    }

    public void Follow(string link)
    {
        if (ProcessDeepLinkManager.Instance is { } links) links.FollowDuringPlay(link);
        else RestartWithLink(link);
    }

    /// <summary>Opens a link from the first scene. Needed if play began directly in a place, where no component handles links.</summary>
    private void RestartWithLink(string link)
    {
        LaunchIntent.Link = link;
        new SceneObject("Link").Add<SceneNavigator>().LoadScene(FirstScene);
    }

    /// <summary>Names all layers. This has to happen before any content is read, since content refers to layers by name.</summary>
    private static void NameLayers()
    {
        SortingLayers.Set(
            World.STATIC_BG_SORTING_LAYER, World.INTERACTIVE_BG_SORTING_LAYER, World.FOREGROUND_SORTING_LAYER,
            World.CHARACTERS_SORTING_LAYER,
            World.SELECTED_SORTING_LAYER, World.ACTIVE_MIC_SORTING_LAYER, World.HELD_SORTING_LAYER,
            World.DRAGGED_HELD_SORTING_LAYER, "MenuBackground");
        Layers.SetNames("Default", "Floor", "Surface", "ObjectPicker");
    }

    /// <summary>Returns the object that a thing stands, lies or hangs on, such as a table or the floor; null if there is none.</summary>
    public SceneObject? HolderOf(SceneObject thing)
    {
        if (thing.Get<Snappable>()?.CurrentSnapPoint is { } point) return point.GetParentBase()?.Object ?? point.Object;
        return thing.Parent?.FindAbove<Base>()?.Object ?? thing.Get<Draggable>()?.LandedSurface.Alive()?.Object;
    }
}
