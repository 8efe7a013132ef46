using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Picker;

/// <summary>Opens the list in which something is that has just been fetched from the gallery.</summary>
public sealed class DIYObjectDownloadHandler : Component
{
    public static bool HasFetchedSomething => objectType != ObjectType.None;

    /// <summary>What was fetched last; none since another tab of the gallery was chosen.</summary>
    private static ObjectType objectType => (ObjectType)Settings.GetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE, (int)ObjectType.None);

    public void OpenDiyObjectSection() => SelectTabButton(objectType);

    public void SelectTabButton(ObjectType type) => Get<DIYObjectCreatedHandler>()?.EnableCreatedObjectSection(type);
}
