/*
 * Writes the clips and pictures as content files, starts a headless game on their folder and gives
 * a puppet the controller named Test. Tests change the puppet through its properties, then call
 * Run so that the changes take effect frame by frame. Main is a child of Object, so clips reach it
 * as "#Main".
 */
using Engine.Animation;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Tests.Content;

namespace Engine.Tests.Animation;

/// <summary>An object in an empty game that plays the controller "Test", made of the given clips.</summary>
internal sealed class AnimatedObject : IDisposable
{
    private readonly ContentFiles files = new();
    private readonly HeadlessGame game;

    public AnimatedObject(string clips, params ReadOnlySpan<string> pictures)
    {
        files.With("animations/clips.json", clips);
        foreach (var picture in pictures) files.WithPicture(picture, 10, 10);
        game = new HeadlessGame(options: new GameOptions { ContentFolders = [files.Folder] });
        Object = new SceneObject("Puppet");
        Main = new SceneObject("Main", Object);
        CallRecorder = Object.Add<CallRecorder>();
        Animator = Object.Add<Animator>(animator => animator.Controllers = [Assets.Get<Controller>("Test")]);
    }

    public SceneObject Object { get; }

    public SceneObject Main { get; }

    public Animator Animator { get; }

    public CallRecorder CallRecorder { get; }

    public List<string> Errors => files.Errors;

    public void Run(int frames = 1)
    {
        for (; frames > 0; frames--) game.RunFrame();
    }

    public void Dispose()
    {
        // The game goes first because it was started on the folder that files owns.
        game.Dispose();
        files.Dispose();
    }
}
