namespace Game.WorldModel.Made;

/// <summary>People made from several photos: how these lie is the player's doing, and kept under her name.</summary>
public interface ILaidOutByHand
{
    void DeserializeData(string characterID);
}
