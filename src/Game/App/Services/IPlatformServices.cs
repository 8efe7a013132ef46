using Engine.Objects;

namespace Game.App.Services;

/// <summary>What all of the makers' services stand on.</summary>
public interface IPlatformServices
{
    Load<DependencyStatus> CheckDependencies();

    /// <summary>Tells this installation from others.</summary>
    Load<string> RequestInstallationToken();
}
