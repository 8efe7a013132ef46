namespace Game.Characters.Wardrobe;

/// <summary>Offers the people whom players made.</summary>
public interface IKeepsWhoWasMade
{
    void AddCharacter(Character character);
}
