using Engine.Content;
using Engine.Objects;
using Engine.Storage;

namespace Game.Map.Starting;

/// <summary>Sets flags that older versions of the game didn't store, so that players who update aren't treated as new ones.</summary>
[NotForPacks]
public sealed class CompatibilityMigrater : Component
{
    [Setup] private List<string> androidKeysToSetTrue = [];

    protected override void OnCreated()
    {
        foreach (var key in androidKeysToSetTrue) Settings.SetFlag(key, true);
    }
}
