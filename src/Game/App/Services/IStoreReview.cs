using Engine.Objects;

namespace Game.App.Services;

/// <summary>Lets a player say in the store how they like the game. Both steps answer a code; an empty one means that all went well.</summary>
public interface IStoreReview
{
    Load<string> Request();

    Load<string> Launch();
}
