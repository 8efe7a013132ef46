using System.Numerics;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Moves an interface element from one position to another with increasing speed.</summary>
public sealed class MoveUIObject : Component
{
    [Setup] private float animationSpeed = 1;

    public event Action? OnDestinationReachedEvent;

    /// <summary>Moves the element. Has to be started as a routine.</summary>
    public IEnumerator<Wait> MoveObject(SceneObject uiObject, SceneObject start, SceneObject end)
    {
        uiObject.Position = start.Position;
        for (var t = 0f; t < 1; t += Time.Delta * animationSpeed)
        {
            uiObject.Position = new Vector3(Moves.Towards(uiObject.Position.Flat(), end.Position.Flat(), t), 0);
            yield return Wait.Frame;
        }
        OnDestinationReachedEvent.Raise();
    }
}
