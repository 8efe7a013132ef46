using Engine.Objects;

namespace Game.App.Services;

/// <summary>The basis of all other online services.</summary>
public interface IPlatformServices
{
    Load<DependencyStatus> CheckDependencies();

    /// <summary>Returns a token that identifies this installation.</summary>
    Load<string> RequestInstallationToken();
}
