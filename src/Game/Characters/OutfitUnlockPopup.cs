using Engine.Objects;

namespace Game.Characters;

/// <summary>Announces that the pop-up of a new outfit is gone. There is no wardrobe yet, so nothing raises it.</summary>
public static class OutfitUnlockPopup
{
    public static event Action? OnPopupDismissedEvent;

    public static void Dismissed() => OnPopupDismissedEvent.Raise();
}
