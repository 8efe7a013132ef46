using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Chooses the content network before anybody asks for it.</summary>
[NotForPacks]
public sealed class AddressablesRuntimeDataInitializer : Component
{
    [Setup] private AddressablesRuntimeData android = null!;

    protected override void OnCreated()
    {
        android.Initialize();
        Log.Info($"Remote Load Path: {AddressablesRuntimeData.RemoteURL}");
    }
}
