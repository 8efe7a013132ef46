using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Notes what the makers send to everybody who plays. From its start on, for as long as the game runs.</summary>
[NotForPacks]
public sealed class PushMessageManager : Component
{
    protected override void OnStarted()
    {
        OutsideServices.PushMessages.TokenReceived += OnTokenReceived;
        OutsideServices.PushMessages.MessageReceived += OnMessageReceived;
    }

    // Whoever has the token can write to this player: it stays out of the log.
    private static void OnTokenReceived(string token) => Log.Info("PushMessageManager: a registration token was received");

    private static void OnMessageReceived(string sender) => Log.Info($"Received a new message from: {sender}");
}
