using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.Map.GrownUps;

/// <summary>Shows the terms before something of the player's goes online, and remembers that they were accepted.</summary>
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

    /// <summary>Closes them, accepted or not.</summary>
    [Operation]
    public void DismissOverlay() => overlay.Dismiss();

    /// <summary>Whoever has accepted them once isn't kept waiting.</summary>
    [Operation]
    public void CheckTermsAlreadyAccepted()
    {
        if (Settings.GetInt(StorageKeys.TERMS_ACCEPTED) == 1) OnTermsAndConditionsAcceptedEvent.Raise();
    }
}
