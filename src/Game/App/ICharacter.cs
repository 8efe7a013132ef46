namespace Game.App;

/// <summary>
/// Marks characters, which are treated differently from items: they aren't moved with their bed, put in a bowl,
/// or replaced by a toy on their chair.
/// </summary>
public interface ICharacter;
