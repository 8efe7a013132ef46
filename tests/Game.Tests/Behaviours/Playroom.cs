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
/// An empty room, 16 units wide and 10 high with a floor up to y -2, and simple things to put into it.
/// It is played through the pointer, like the real ones.
/// </summary>
public sealed class Playroom : IDisposable
{
    private const int MoveFrames = 6;

    private static readonly TutorialManager.Tutorials[] OwnHouseLessons =
    [
        TutorialManager.Tutorials.DiyHouseIntroduction, TutorialManager.Tutorials.CharacterPicker, TutorialManager.Tutorials.DiyHouseBGTutorial, TutorialManager.Tutorials.Placement, TutorialManager.Tutorials.ShowEditScene,
    ];

    private readonly HeadlessGame game;

    /// <param name="folders">Content of its own, in place of the playroom's.</param>
    public Playroom(string scene = "Playroom", params string[] folders)
        : this(new GameOptions { Scene = scene, ContentFolders = folders.Length > 0 ? folders : [Folder("playroom")] }) { }

    public Playroom(GameOptions options)
    {
        game = new HeadlessGame(new DollsHouse(), options);
        game.RunFrame();
        foreach (var lesson in OwnHouseLessons) TutorialSerializer.SaveTutorialCompleted(lesson); // nobody interrupts
    }

    /// <summary>Everything that the game brings along; without sounds as long as nobody has built them.</summary>
    public static string GameContent => BuiltInContent.Folder ?? Folder("../../../content");

    public IReadOnlyList<string> Complaints => game.Complaints;

    public void Dispose() => game.Dispose();

    /// <summary>Puts something there, as a loading room does, and lets it fall into place.</summary>
    public SceneObject Put(string template, float x, float y, Action<SceneObject>? prepare = null)
    {
        var thing = Assets.Get<SceneObject>(template).Copy(new Vector3(x, y, 0));
        prepare?.Invoke(thing);
        thing.Get<Draggable>()?.Spawned();
        thing.Get<Door>()?.Initialize();
        game.Run(1.5);
        return thing;
    }

    /// <summary>Carries a thing, with its foot from place to place, and lets go at the last.</summary>
    public void Drag(Component thing, params ReadOnlySpan<Vector2> way) => Drag(thing.Object, way);

    public void Drag(SceneObject thing, params ReadOnlySpan<Vector2> way)
    {
        var last = thing.Position.Flat();
        var grip = thing.Get<Box>()!.Center - last;
        game.Press(Pixel(last + grip));
        game.RunFrame();
        foreach (var next in way)
        {
            for (var i = 1; i <= MoveFrames; i++)
            {
                var finger = grip + Vector2.Lerp(last, next, i / (float)MoveFrames);
                game.MoveTo(Pixel(finger));
                game.RunFrame();
                if (thing.Get<Draggable>() is { IsBeingDragged: true }) grip = finger - thing.Position.Flat(); // small things jump onto the finger's tip
            }
            last = next;
        }
        game.Release();
        game.RunFrame();
    }

    /// <summary>So quickly that the finger is gone before the thing has begun to follow it.</summary>
    /// <param name="held">Seconds for which the finger rests there.</param>
    public void Fling(SceneObject thing, Vector2 to, double held = 0.03)
    {
        game.Press(Pixel(thing.Get<Box>()!.Center));
        game.RunFrame();
        game.MoveTo(Pixel(to));
        game.Run(held);
        game.Release();
        game.RunFrame();
    }

    public void Tap(Vector2 place)
    {
        game.Press(Pixel(place));
        game.RunFrame();
        game.Release();
        game.RunFrame();
    }

    /// <summary>A finger goes down, on a pixel from the lower left.</summary>
    public void Press(Vector2 pixel) => game.Press(pixel);

    public void Press(Key key) => game.Press(key);

    public void MoveTo(Vector2 pixel) => game.MoveTo(pixel);

    public void Release() => game.Release();

    public void Resize(Vector2 pixels) => game.Resize(pixels);

    /// <summary>Steps as a walk has them.</summary>
    public void Play(string walk) => game.Play(walk);

    public void Run(double seconds) => game.Run(seconds);

    /// <summary>Quits like a player, and comes back when the saved room is there again.</summary>
    public void Restart()
    {
        game.Restart();
        WaitForRoom();
    }

    public void Quit() => game.Quit();

    /// <summary>The player looks at another window for a moment.</summary>
    public void TurnAway()
    {
        game.Pause();
        game.Resume();
    }

    /// <summary>Until a saved room has been built and can be played in.</summary>
    public void WaitForRoom() => WaitForRoom(game);

    public static void WaitForRoom(HeadlessGame game) => game.RunUntil(static () => !Scenes.IsChanging && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });

    public void RunUntil(Func<bool> isSo) => game.RunUntil(isSo);

    public void RunFrame() => game.RunFrame();

    /// <summary>A folder, by the way to it from the file that asks.</summary>
    public static string Folder(string way, [CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, way));

    private static Vector2 Pixel(Vector2 place) => Camera.Main!.WorldToScreen(place);
}
