/*
 * Calls a subclass's Apply and Undo in turn as the aspect ratio changes, starting with a first
 * check on creation.
 */
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Changes the object while the screen's aspect ratio meets a condition.</summary>
public abstract class AspectRatioAdjustment : Component
{
    [Setup] private AspectRatioCondition condition;
    [Setup] private float thresholdAspectRatio = 2;

    private float adjustedAspect;
    private bool isApplied;

    public bool IsConditionTrueFor(float aspectRatio) => condition.IsMetBy(aspectRatio, thresholdAspectRatio);

    protected override void OnCreated() => Adjust();

    protected override void OnFrame()
    {
        if (Screen.Aspect != adjustedAspect) Adjust();
    }

    protected abstract void Apply();

    protected abstract void Undo();

    private void Adjust()
    {
        adjustedAspect = Screen.Aspect;
        // Undone before the new check, even if the condition still holds, so Apply runs afresh for
        // the new ratio and never twice without an Undo between.
        if (isApplied) Undo();
        isApplied = IsConditionTrueFor(adjustedAspect);
        if (isApplied) Apply();
    }
}
