using Engine.Objects;
using Engine.Storage;
using Game.App.Services;

namespace Game.Map.Starting;

/// <summary>Stores which version of the game was played last, for developers who examine damaged save files.</summary>
public sealed class VersionLogger : Component
{
    protected override void OnCreated() => Settings.SetText("LastVersionOpened", Packaging.Version);
}
