namespace Game.App.Touch;

/// <summary>A component that reacts to touches. Objects without one let touches through to the objects behind them.</summary>
public interface ITouchTarget
{
    /// <summary>Whether the component reacts to touches at the moment.</summary>
    bool IsTouchable => true;
}
