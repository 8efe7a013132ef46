using Engine.Objects;

namespace Game.Characters;

/// <summary>
/// Initializes skins before any character in the scene wears them.
/// A skin that is put on earlier lacks the pictures that its collection shares.
/// </summary>
public sealed class SkinsInitializer : Component
{
    [Setup] private List<SkinsDB> skinsDBs = [];

    protected override void OnCreated()
    {
        foreach (var database in skinsDBs) database.Initialize();
    }
}
