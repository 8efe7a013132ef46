using Engine.Objects;
using Game.App.Services;
using Trellum.UI;

namespace Game.Map.Starting;

/// <summary>Puts the game's version into a text, where it says "{x}".</summary>
public sealed class VersionDisplay : Component
{
    [Setup] private TextTemplate versionTextTemplate = null!;

    protected override void OnCreated() => versionTextTemplate.Reset().Replace("{x}", Packaging.Version);
}
