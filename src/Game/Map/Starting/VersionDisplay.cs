using Engine.Objects;
using Game.App.Services;
using Trellum.UI;

namespace Game.Map.Starting;

/// <summary>Replaces "{x}" in a text by the game's version.</summary>
public sealed class VersionDisplay : Component
{
    [Setup] private TextTemplate versionTextTemplate = null!;

    protected override void OnCreated() => versionTextTemplate.Reset().Replace("{x}", Packaging.Version);
}
