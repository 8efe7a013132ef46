namespace Game.WorldModel.DiyObjects;

/// <summary>A character made from several photos. How the player arranged them is saved under the character's name.</summary>
public interface IArrangedByPlayer
{
    void DeserializeData(string characterID);
}
