using Engine.Objects;

namespace Game.App.Services;

/// <summary>Tells whether the online services can be used, and identifies this installation to them.</summary>
public interface IPlatformServices
{
    Load<DependencyStatus> CheckDependencies();

    /// <summary>Returns a token that identifies this installation.</summary>
    Load<string> RequestInstallationToken();
}
