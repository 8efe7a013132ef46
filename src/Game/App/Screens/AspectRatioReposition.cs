using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Moves the object to another position if the screen's aspect ratio meets a condition.</summary>
public sealed class AspectRatioReposition : Component
{
    [Setup] private AspectRatioCondition condition;
    [Setup] private float thresholdAspectRatio = 2;
    [Setup] private SceneObject position = null!;

    public bool IsConditionTrueFor(float aspectRatio) => condition.IsMetBy(aspectRatio, thresholdAspectRatio);

    protected override void OnCreated()
    {
        if (IsConditionTrueFor(Screen.Aspect)) Object.Position = position.Position;
    }
}
