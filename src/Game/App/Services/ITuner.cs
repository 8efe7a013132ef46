using Engine.Objects;

namespace Game.App.Services;

/// <summary>Hears how smoothly the game runs, scene by scene.</summary>
public interface ITuner
{
    /// <summary>Answers how that went.</summary>
    Load<string> Start();

    /// <param name="scene">The scene's number, from 1.</param>
    void Annotate(int scene);
}
