namespace Game.App.Services;

/// <summary>Measures the game's frame rate in each scene.</summary>
public interface ITuner
{
    /// <summary>Raised with the name of the request after measurements were uploaded.</summary>
    event Action<string>? TelemetryUploaded;

    /// <summary>Starts measuring. Returns a status code.</summary>
    string Start();

    /// <param name="scene">The number of the current scene, starting at 1; 0 if it isn't in the list of scenes.</param>
    void Annotate(int scene);
}
