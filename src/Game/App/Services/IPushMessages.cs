namespace Game.App.Services;

/// <summary>Receives messages that the developers send to all players.</summary>
public interface IPushMessages
{
    /// <summary>Raised with the token under which this installation can be reached.</summary>
    event Action<string>? TokenReceived;

    /// <summary>Raised with the sender of a message that was received.</summary>
    event Action<string>? MessageReceived;
}
