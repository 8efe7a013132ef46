namespace Game.App.Services;

/// <summary>Messages that the makers send to everybody who plays.</summary>
public interface IPushMessages
{
    /// <summary>From now on this installation can be reached; comes with the token that stands for it.</summary>
    event Action<string>? TokenReceived;

    /// <summary>A message came; names its sender.</summary>
    event Action<string>? MessageReceived;
}
