namespace Game.App.Services;

/// <summary>Takes the place of messages from the makers: nobody can reach a desktop.</summary>
public sealed class SilentPushMessages : IPushMessages
{
    public event Action<string>? TokenReceived { add { } remove { } }

    public event Action<string>? MessageReceived { add { } remove { } }
}
