using Engine.Objects;
using Game.Characters;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.UserScenes;

/// <summary>The walls and floors that a player chose for a scene. There is nothing to choose from yet: it only keeps what was saved.</summary>
public sealed class BGPicker : Component
{
    private DiyBgSaveData? saved;

    /// <summary>The player has made a wall or floor from a photo.</summary>
    public static event Action<Skin, DiyObjectType>? OnBGCreatedEvent;

    public void Deserialize(DiyBgSaveData? saveData) => saved = saveData;

    public DiyBgSaveData? Serialize() => saved;

    public static void AnnounceCreated(Skin skin, DiyObjectType type) => OnBGCreatedEvent.Raise(skin, type);
}
