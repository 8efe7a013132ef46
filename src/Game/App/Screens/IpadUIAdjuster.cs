/*
 * Sets the margin once, at creation, so a screen that changes its shape later has no effect here.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Changes the left margin of interface elements on nearly square screens.</summary>
public sealed class IpadUIAdjuster : Component
{
    [Setup] private List<SceneObject> gameObjectsToAdjust = [];
    [Setup] private float targetValue;

    protected override void OnCreated()
    {
        if (!AspectRatioHandler.isIpadAspectRatio) return;
        foreach (var thing in gameObjectsToAdjust)
        {
            var frame = Frame.Of(thing);
            // Replaces X and keeps Y; the value is absolute and isn't added to the old margin.
            frame.LowerLeft = frame.LowerLeft with { X = targetValue };
        }
    }
}
