using Engine.Objects;

namespace Game.App.Services;

/// <summary>Provides values that the developers can change without a new version of the game.</summary>
public interface IRemoteConfiguration
{
    /// <param name="isFresh">Whether to ignore cached values.</param>
    Load Fetch(bool isFresh);

    /// <summary>Replaces the current values by those fetched last.</summary>
    Load Activate();

    /// <summary>Returns the value for a key, or an empty string if there is none.</summary>
    string GetText(string key);
}
