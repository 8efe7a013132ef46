namespace Game.App.Touch;

/// <summary>A part by which a finger can carry its thing off.</summary>
public interface ICarriable : IAnswersTouch
{
    /// <summary>Nobody can get at it: it leaves the touch to what is before it.</summary>
    bool IsShutAway { get; }
}
