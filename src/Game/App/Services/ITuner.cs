namespace Game.App.Services;

/// <summary>Hears how smoothly the game runs, scene by scene.</summary>
public interface ITuner
{
    /// <summary>What was measured has reached the makers; names the request.</summary>
    event Action<string>? TelemetryUploaded;

    /// <summary>Answers how that went.</summary>
    string Start();

    /// <param name="scene">The scene's number, from 1; 0 for one that isn't built in.</param>
    void Annotate(int scene);
}
