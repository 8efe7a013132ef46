using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Is larger or smaller on screens of some shape.</summary>
public sealed class AspectRatioScaler : Component
{
    [Setup] private AspectRatioCondition condition;
    [Setup] private float thresholdAspectRatio = 2;
    [Setup] private float scaleFactor = 1;

    public bool IsConditionTrueFor(float aspectRatio) => condition.Holds(aspectRatio, thresholdAspectRatio);

    protected override void OnCreated()
    {
        if (IsConditionTrueFor(Screen.Aspect)) Object.LocalScale *= scaleFactor;
    }
}
