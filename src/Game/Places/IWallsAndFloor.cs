using Game.WorldModel.Formats;

namespace Game.Places;

/// <summary>Reads and writes the player's choice of walls and floor.</summary>
public interface IWallsAndFloor
{
    DiyBgSaveData Serialize();

    void Deserialize(DiyBgSaveData? saveData);
}
