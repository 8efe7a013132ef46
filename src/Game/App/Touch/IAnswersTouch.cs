namespace Game.App.Touch;

/// <summary>A part by which its thing answers a touch. A finger goes through whatever has none.</summary>
public interface IAnswersTouch
{
    /// <summary>Whether it does so just now.</summary>
    bool AnswersToTouch => true;
}
