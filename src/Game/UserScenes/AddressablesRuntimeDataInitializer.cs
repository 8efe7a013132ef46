using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Applies the settings of the content network before anything is requested from it.</summary>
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
