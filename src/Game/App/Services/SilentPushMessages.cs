namespace Game.App.Services;

/// <summary>Replaces push messages on desktops, which can't receive any.</summary>
public sealed class SilentPushMessages : IPushMessages
{
    public event Action<string>? TokenReceived { add { } remove { } }

    public event Action<string>? MessageReceived { add { } remove { } }
}
