using Engine.Objects;
using Engine.Storage;
using Game.App.Services;

namespace Game.Map.Starting;

/// <summary>Leaves a note of the version that was played last: whoever has to mend a save looks for it.</summary>
public sealed class VersionLogger : Component
{
    protected override void OnCreated() => Settings.SetText("LastVersionOpened", Packaging.Version);
}
