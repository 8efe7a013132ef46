using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Gallery;

/// <summary>Sits on a tab of the gallery, and remembers that something was fetched there: the gallery opens with that tab again, and the catalogue with such things.</summary>
public sealed class OnlineGalleryTabButtonHandler : Component
{
    private const int Nothing = -1;

    [Setup] private int type = Nothing; // what the catalogue calls these things

    /// <summary>The kind of things behind the tab that was chosen last.</summary>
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

    /// <summary>The tab was chosen, and nothing has been fetched there yet.</summary>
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
