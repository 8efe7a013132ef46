namespace Engine.Platform;

/// <summary>Shows notifications on the player's desktop.</summary>
public interface INotifier
{
    /// <summary>Shows a notification, which replaces an earlier one of the same id.</summary>
    /// <param name="link">The link that a click on the notification follows.</param>
    void Show(int id, string title, string message, string link);

    void Hide(int id);
}
