using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using MessagePack;

namespace Game.Kitchen;

/// <summary>Remembers which things of the collections the player has found, and which rewards were given for them.</summary>
public sealed class UnlockedCollectionsItemList : Asset
{
    public const string SAVE_FILE_NAME = "unlocked_collections";

    private HashSet<string> unlockedCollectionItems = [];
    private HashSet<string> rewardsReceived = [];
    private bool hasRead;

    public bool HasInitialized { get; private set; }

    public void Initialize(RecipeBook? recipeBook)
    {
        if (HasInitialized) return;
        Read();
        recipeBook?.InitializeRecipes();
        HasInitialized = true;
    }

    /// <summary>Writes what the player has found anew; what was never read is read first, or it would be lost.</summary>
    public void ResetSpawnedObjectData()
    {
        Read();
        SerDes.Serialize(SAVE_FILE_NAME, MessagePackSerializer.Serialize(new[] { unlockedCollectionItems, rewardsReceived }), SerDes.EncodingType.Binary);
    }

    private void Read()
    {
        if (hasRead) return;
        hasRead = true;
        if (SerDes.Deserialize<byte[]>(SAVE_FILE_NAME, SerDes.EncodingType.Binary) is not { Length: > 0 } bytes) return;
        try
        {
            var sets = MessagePackSerializer.Deserialize<HashSet<string>?[]?>(bytes) ?? [];
            unlockedCollectionItems = sets.ElementAtOrDefault(0) ?? [];
            rewardsReceived = sets.ElementAtOrDefault(1) ?? [];
        }
        catch (MessagePackSerializationException failure)
        {
            SafeFile.SetAside(SerDes.EnsureCorrectPath(SAVE_FILE_NAME), failure.Message);
        }
    }
}
