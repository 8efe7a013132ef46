using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Gallery;

/// <summary>
/// Saves from which tab of the gallery something was downloaded. Next time, gallery and catalogue open with that kind of objects.
/// </summary>
public sealed class OnlineGalleryTabButtonHandler : Component
{
    private const int Nothing = -1;

    [Setup] private int type = Nothing; // the catalogue's number for this kind of objects

    /// <summary>The kind of objects in the tab that was selected last.</summary>
    public static int currentType { get; private set; } = Nothing;

    protected override void OnCreated()
    {
        Get<Button>()!.OnClick += SaveObjectType;
        APIUIHandler.OnObjectDownloadedEvent += SaveCurrentObjectTyoe;
    }

    protected override void OnDestroyed()
    {
        Get<Button>()!.OnClick -= SaveObjectType;
        APIUIHandler.OnObjectDownloadedEvent -= SaveCurrentObjectTyoe;
    }

    /// <summary>Selects this tab. Nothing counts as downloaded from it yet.</summary>
    [Operation]
    public void SaveObjectType()
    {
        currentType = type;
        Settings.SetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE, Nothing);
    }

    private void SaveCurrentObjectTyoe()
    {
        if (type == currentType) Settings.SetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE, currentType);
    }
}
