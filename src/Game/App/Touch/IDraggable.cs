namespace Game.App.Touch;

/// <summary>A component that lets a finger drag its object.</summary>
public interface IDraggable : ITouchTarget
{
    /// <summary>Whether the object can't be reached, for example behind a closed door. Touches go to other objects then.</summary>
    bool IsOutOfReach { get; }
}
