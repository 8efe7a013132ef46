using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Knows everything that players have made, and all that stands beside it in the picker.</summary>
public sealed class DIYObjectLibrary : Component
{
    /// <summary>A thing's name as its maker typed it; what follows the "#" tells the maker.</summary>
    public static string GetNameWithoutDeviceId(string name) => name.Split('#', 2)[0];
}
