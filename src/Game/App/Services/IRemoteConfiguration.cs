using Engine.Objects;

namespace Game.App.Services;

/// <summary>Values that the makers can change without a new version of the game.</summary>
public interface IRemoteConfiguration
{
    /// <param name="isFresh">Whatever was fetched before doesn't count.</param>
    Load Fetch(bool isFresh);

    /// <summary>From now on the fetched values count.</summary>
    Load Activate();

    /// <summary>Empty if there is none.</summary>
    string GetText(string key);
}
