using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Storing;
using Game.Behaviours.Furniture;
using Game.Guided;
using Game.Places;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

/// <summary>
/// An empty room of 16 by 10 units with a floor up to y = -2, and simple items to put into it.
/// Tests play in it with the pointer, as in the real places.
/// </summary>
public sealed class Playroom : IDisposable
{
    private const int MoveFrames = 6;

    private static readonly TutorialManager.Tutorials[] OwnHouseTutorials =
    [
        TutorialManager.Tutorials.DiyHouseIntroduction, TutorialManager.Tutorials.CharacterPicker,
        TutorialManager.Tutorials.DiyHouseBGTutorial, TutorialManager.Tutorials.Placement, TutorialManager.Tutorials.ShowEditScene,
    ];

    private readonly HeadlessGame game;

    /// <param name="folders">Content folders to use in place of the playroom's.</param>
    public Playroom(string scene = "Playroom", params string[] folders)
        : this(new GameOptions { Scene = scene, ContentFolders = folders.Length > 0 ? folders : [GetPath("playroom")] }) { }

    public Playroom(GameOptions options)
    {
        game = new HeadlessGame(new DollsHouse(), options);
        game.RunFrame();
        // These tutorials would interrupt the test.
        foreach (var tutorial in OwnHouseTutorials) TutorialSerializer.SaveTutorialCompleted(tutorial);
    }

    /// <summary>The game's own content folder. It has no sounds if the content hasn't been built yet.</summary>
    public static string GameContent => BuiltInContent.Folder ?? GetPath("../../../content");

    public IReadOnlyList<string> Problems => game.Problems;

    public void Dispose() => game.Dispose();

    /// <summary>Creates an item as a loading room does, and waits until it has fallen into place.</summary>
    public SceneObject Put(string template, float x, float y, Action<SceneObject>? prepare = null)
    {
        var item = Assets.Get<SceneObject>(template).Copy(new Vector3(x, y, 0));
        prepare?.Invoke(item);
        item.Get<Draggable>()?.Spawned();
        item.Get<Door>()?.Initialize();
        game.Run(1.5);
        return item;
    }

    /// <summary>Drags an item by the given positions of its foot, and drops it at the last one.</summary>
    public void Drag(Component item, params ReadOnlySpan<Vector2> positions) => Drag(item.Object, positions);

    public void Drag(SceneObject item, params ReadOnlySpan<Vector2> positions)
    {
        var last = item.Position.Flat();
        var grip = item.Get<Box>()!.Center - last;
        game.Press(ToPixel(last + grip));
        game.RunFrame();
        foreach (var next in positions)
        {
            for (var i = 1; i <= MoveFrames; i++)
            {
                var finger = grip + Vector2.Lerp(last, next, i / (float)MoveFrames);
                game.MoveTo(ToPixel(finger));
                game.RunFrame();
                // Small items jump to the fingertip.
                if (item.Get<Draggable>() is { IsBeingDragged: true }) grip = finger - item.Position.Flat();
            }
            last = next;
        }
        game.Release();
        game.RunFrame();
    }

    /// <summary>Flings an item so quickly that the finger is at its goal before the item has begun to follow it.</summary>
    /// <param name="restDuration">Seconds for which the finger rests at its goal.</param>
    public void Fling(SceneObject item, Vector2 to, double restDuration = 0.03)
    {
        game.Press(ToPixel(item.Get<Box>()!.Center));
        game.RunFrame();
        game.MoveTo(ToPixel(to));
        game.Run(restDuration);
        game.Release();
        game.RunFrame();
    }

    /// <summary>Takes hold of something with one finger, and moves it to its goal only after another finger has tapped elsewhere.</summary>
    public void DragAfterOtherFingerTaps(Vector2 startPixel, Vector2 goalPixel)
    {
        game.Press(startPixel, finger: 1);
        game.RunFrame();
        game.MoveTo(startPixel - new Vector2(30, 0), finger: 1);
        game.Run(1.5);
        game.Press(new Vector2(200, 300), finger: 2);
        game.Run(0.1);
        game.Release(finger: 2);
        game.Run(0.1);
        game.MoveTo(goalPixel, finger: 1);
        game.Run(0.5);
    }

    /// <summary>Taps with one finger while another one rests on the screen.</summary>
    public void TapWhileOtherFingerRests(Vector2 tappedPixel, Vector2 restPixel)
    {
        game.Press(restPixel, finger: 1);
        game.Run(1.5);
        game.Press(tappedPixel, finger: 2);
        game.Run(0.1);
        game.Release(finger: 2);
        game.Run(0.5);
    }

    public void Tap(Vector2 position)
    {
        game.Press(ToPixel(position));
        game.RunFrame();
        game.Release();
        game.RunFrame();
    }

    /// <summary>Puts a finger down on a pixel, counted from the lower left.</summary>
    public void Press(Vector2 pixel) => game.Press(pixel);

    public void Press(Key key) => game.Press(key);

    public void MoveTo(Vector2 pixel) => game.MoveTo(pixel);

    public void Release() => game.Release();

    public void Resize(Vector2 pixels) => game.Resize(pixels);

    /// <summary>Plays steps in the language of walks.</summary>
    public void Play(string walk) => game.Play(walk);

    public void Run(double seconds) => game.Run(seconds);

    /// <summary>Quits as a player does, starts again, and waits until the saved room can be played in.</summary>
    public void Restart()
    {
        game.Restart();
        WaitForRoom();
    }

    public void Quit() => game.Quit();

    /// <summary>Switches to another window and back at once.</summary>
    public void LoseFocusBriefly()
    {
        game.Pause();
        game.Resume();
    }

    /// <summary>Waits until a saved room has been loaded and can be played in.</summary>
    public void WaitForRoom() => WaitForRoom(game);

    public static void WaitForRoom(HeadlessGame game) =>
        game.RunUntil(static () => !Scenes.IsChanging && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });

    public void RunUntil(Func<bool> condition) => game.RunUntil(condition);

    public void RunFrame() => game.RunFrame();

    /// <summary>Returns the full path of a file or folder that is given relative to the calling source file.</summary>
    public static string GetPath(string relativePath, [CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, relativePath));

    private static Vector2 ToPixel(Vector2 position) => Camera.Main!.WorldToScreen(position);
}
