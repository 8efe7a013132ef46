using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

/// <summary>
/// An empty room, 16 units wide and 10 high with a floor up to y -2, and simple things to put into it.
/// It is played through the pointer, like the real ones.
/// </summary>
public sealed class Playroom : IDisposable
{
    private readonly HeadlessGame game;

    public Playroom(string scene = "Playroom")
    {
        game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = scene, ContentFolders = [Folder()] });
        game.RunFrame();
    }

    public IReadOnlyList<string> Complaints => game.Complaints;

    public void Dispose() => game.Dispose();

    /// <summary>Puts something there that stands on its own feet already.</summary>
    public SceneObject Put(string template, float x, float y)
    {
        var thing = Assets.Get<SceneObject>(template).Copy(new Vector3(x, y, 0));
        thing.Get<Draggable>()?.Spawned();
        thing.Get<Door>()?.Initialize();
        game.Run(1.5);
        return thing;
    }

    /// <summary>Steps as a walk has them.</summary>
    public void Play(string walk) => game.Play(walk);

    public void Run(double seconds) => game.Run(seconds);

    private static string Folder([CallerFilePath] string file = "") => Path.Combine(Path.GetDirectoryName(file)!, "playroom");
}
