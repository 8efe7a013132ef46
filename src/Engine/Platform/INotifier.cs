namespace Engine.Platform;

/// <summary>Shows short messages on the player's desktop.</summary>
public interface INotifier
{
    /// <summary>A message of the same number takes the earlier one's place.</summary>
    /// <param name="link">Where it leads whoever presses it.</param>
    void Show(int id, string title, string message, string link);

    void Hide(int id);
}
