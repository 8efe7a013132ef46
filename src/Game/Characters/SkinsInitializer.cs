using Engine.Objects;

namespace Game.Characters;

/// <summary>
/// Initializes skins before any character in the scene wears them.
/// A skin that is worn earlier lacks the pictures that all skins of its collection share.
/// </summary>
public sealed class SkinsInitializer : Component
{
    [Setup] private List<SkinsDB> skinsDBs = [];

    protected override void OnCreated()
    {
        foreach (var database in skinsDBs) database.Initialize();
    }
}
