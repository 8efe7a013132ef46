using Engine.Objects;

namespace Game.Characters;

/// <summary>
/// Prepares looks before anybody in the scene is dressed in them: one that is put on earlier never gets the pictures that its database shares.
/// </summary>
public sealed class SkinsInitializer : Component
{
    [Setup] private List<SkinsDB> skinsDBs = [];

    protected override void OnCreated()
    {
        foreach (var database in skinsDBs) database.Initialize();
    }
}
