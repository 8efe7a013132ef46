namespace Game.Guided;

/// <summary>The steps of a tutorial. The player may cancel it at any time.</summary>
public interface ITutorialFlow
{
    /// <summary>Ends the tutorial and restores everything that it has changed.</summary>
    void Cancel();
}
