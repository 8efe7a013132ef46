namespace Engine.Platform;

/// <summary>Shows short messages on the player's desktop.</summary>
public interface INotifier
{
    /// <summary>A message of the same number takes the earlier one's place.</summary>
    void Show(int id, string title, string message);

    void Hide(int id);
}
