namespace Game.Characters;

/// <summary>The groups of characters that can be searched for.</summary>
public static class CharacterFilterType
{
    public enum CharacterType { None, Grandpa, Grandma, Dad, Mom, Boy, Girl, Baby, Diy, All }
}
