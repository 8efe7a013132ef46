using Engine.Objects;
using Game.WorldModel.Formats;

namespace Game.UserScenes;

/// <summary>The walls and floors that a player chose for a scene. There is nothing to choose from yet: it only keeps what was saved.</summary>
public sealed class BGPicker : Component
{
    private DiyBgSaveData? saved;

    public void Deserialize(DiyBgSaveData? saveData) => saved = saveData;

    public DiyBgSaveData? Serialize() => saved;
}
