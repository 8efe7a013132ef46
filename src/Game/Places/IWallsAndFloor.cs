using Game.WorldModel.Formats;

namespace Game.Places;

/// <summary>What the player has chosen for walls and floor.</summary>
public interface IWallsAndFloor
{
    DiyBgSaveData Serialize();

    void Deserialize(DiyBgSaveData? saveData);
}
