using Engine.Content;
using Engine.Objects;
using Engine.Storage;

namespace Game.Map.Starting;

/// <summary>Tells a game that was played before an update what its player has long since seen.</summary>
[NotForPacks]
public sealed class CompatibilityMigrater : Component
{
    [Setup] private List<string> androidKeysToSetTrue = [];

    protected override void OnCreated()
    {
        foreach (var key in androidKeysToSetTrue) Settings.SetFlag(key, true);
    }
}
