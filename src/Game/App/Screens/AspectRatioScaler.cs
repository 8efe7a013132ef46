using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Scales the object if the screen's aspect ratio meets a condition.</summary>
public sealed class AspectRatioScaler : Component
{
    [Setup] private AspectRatioCondition condition;
    [Setup] private float thresholdAspectRatio = 2;
    [Setup] private float scaleFactor = 1;

    public bool IsConditionTrueFor(float aspectRatio) => condition.IsMetBy(aspectRatio, thresholdAspectRatio);

    protected override void OnCreated()
    {
        if (IsConditionTrueFor(Screen.Aspect)) Object.LocalScale *= scaleFactor;
    }
}
