using Engine.Objects;

namespace Game.App.Services;

/// <summary>Lets players review the game in the store. Both methods return an error code, which is empty on success.</summary>
public interface IStoreReview
{
    Load<string> Request();

    Load<string> Launch();
}
