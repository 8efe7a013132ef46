namespace Game.App;

/// <summary>
/// Marks characters, which are treated differently from items. For example, a touch on a character in a bed picks up the character
/// and not the bed, and an item can't take a character's place on a chair.
/// </summary>
public interface ICharacter;
