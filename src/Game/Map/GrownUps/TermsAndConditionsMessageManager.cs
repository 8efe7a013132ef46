using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Map.GrownUps;

/// <summary>Closes the terms for uploads, and stores whether they were accepted.</summary>
[NotForPacks]
public sealed class TermsAndConditionsMessageManager : Component
{
    [Setup] private Trellum.UI.Overlay overlay = null!;

    public static event Action? OnTermsAndConditionsAcceptedEvent;

    [Operation]
    public void OnAccepted()
    {
        overlay.Dismiss();
        Settings.SetFlag(StorageKeys.TERMS_ACCEPTED, true);
        OnTermsAndConditionsAcceptedEvent.Raise();
    }

    /// <summary>Closes the terms. Whether they are accepted stays as it is.</summary>
    [Operation]
    public void DismissOverlay() => overlay.Dismiss();

    /// <summary>Raises <see cref="OnTermsAndConditionsAcceptedEvent"/> at once if the terms were accepted earlier.</summary>
    [Operation]
    public void CheckTermsAlreadyAccepted()
    {
        if (Settings.GetFlag(StorageKeys.TERMS_ACCEPTED)) OnTermsAndConditionsAcceptedEvent.Raise();
    }
}
