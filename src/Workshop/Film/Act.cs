using Engine.Drawing;
using Engine.Platform;

namespace Workshop.Film;

/// <summary>A short scene for a film strip, in which actors perform their cues.</summary>
public sealed class Act
{
    private readonly HeadlessGame game;
    private readonly List<Actor> actors;
    private int frames;

    /// <param name="description">The descriptions of all actors, separated by &amp;.</param>
    public Act(HeadlessGame game, string description)
    {
        this.game = game;
        actors = [.. description.Split('&', StringSplitOptions.TrimEntries).Select(actor => new Actor(actor))];
        Step();
    }

    public IReadOnlyList<Actor> Actors => actors;

    /// <summary>Seconds since the start.</summary>
    public float Time => (float)frames / Engine.Objects.Time.FrameRate;

    /// <summary>The height above the floor that the scene needs, in world units.</summary>
    public float Height =>
        actors.Max(actor =>
            actor.MaxLift + actor.Object.AllBelow<Drawable>().Select(drawable => drawable.Bounds.Max.Y).DefaultIfEmpty().Max());

    public void PlayTo(float time)
    {
        while (Time < time - 1e-6f) Step();
    }

    public void Step()
    {
        foreach (var actor in actors) actor.Play(Time);
        frames++;
        foreach (var actor in actors) actor.Move(Time);
        game.RunFrame();
    }
}
