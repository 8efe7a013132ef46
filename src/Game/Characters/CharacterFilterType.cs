namespace Game.Characters;

/// <summary>The groups by which the catalogue filters characters.</summary>
public static class CharacterFilterType
{
    public enum CharacterType { None, Grandpa, Grandma, Dad, Mom, Boy, Girl, Baby, Diy, All }
}
