namespace Game.Guided;

/// <summary>What happens in a tutorial, step by step. The player may have enough of it at any moment.</summary>
public interface ITutorialFlow
{
    /// <summary>Ends it, with all that it has begun, as if it had never run.</summary>
    void Cancel();
}
