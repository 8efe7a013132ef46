using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Logs push messages until the game ends.</summary>
[NotForPacks]
public sealed class PushMessageManager : Component
{
    protected override void OnStarted()
    {
        ExternalServices.PushMessages.TokenReceived += OnTokenReceived;
        ExternalServices.PushMessages.MessageReceived += OnMessageReceived;
    }

    // Anyone who has the token can send messages to this player, so it isn't logged.
    private static void OnTokenReceived(string token) => Log.Info("PushMessageManager: a registration token was received");

    private static void OnMessageReceived(string sender) => Log.Info($"Received a new message from: {sender}");
}
