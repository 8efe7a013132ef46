using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.Guided;
using Game.Guided.Talking;
using Game.PlaceTutorials.Progress;
using Game.PlaceTutorials.Snapping;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.PlaceTutorials;

// Highlights what the player needs next: the last target of the step that is visible.
public partial class StepByStepTutorial
{
    private const float Margin = 1; // world units between the object and the edge of the view
    protected const float GuideMargin = 4; // the margin if a guide stands in front

    private Button? awaitedButton; // the last target of the step; pressing it completes the step
    private FirstInteractionManager? discoveryTracker;

    /// <summary>Moves the camera to the object that the guides speak about, and highlights it.</summary>
    private void HighlightSubject(Step step)
    {
        var subject = FindNextTarget(step);
        LookAt(subject, LastItem, GuideMargin);
        spotlight.PointAt(subject, hasDarkPanels: !IsAboutPlacedItem && !step.isHint);
    }

    private SceneObject? FindNextTarget(Step step)
    {
        var index = step.targets.Count - 1;
        var target = step.target is { IsDestroyed: false, IsActive: true } ? step.target : null;
        while (target is null && index >= 0)
        {
            target = FindUsable(step.targets[index]);
            if (target is null) index--;
        }
        if (step.until == Until.Pressed) AwaitPress(index == step.targets.Count - 1 ? target?.Get<Button>() : null);
        IgnoreDiscovery(target);
        return target;
    }

    /// <summary>Returns the object on a path, or null if it is a disabled button.</summary>
    private SceneObject? FindUsable(string path) =>
        Find(path) is { } part && part.Get<Button>() is not { Interactable: false } ? part : null;

    /// <summary>Prevents the next press from being saved as the player's own discovery.</summary>
    private void IgnoreDiscovery(SceneObject? button)
    {
        if (button?.Get<FirstInteractionManager>() is { } manager)
        {
            manager.skipFirstInteractionEvent = true;
            discoveryTracker = manager;
        }
    }

    /// <summary>Returns the visible object with this name, or on a path such as Placing/Panel/Place.</summary>
    protected virtual SceneObject? Find(string path)
    {
        var end = path.IndexOf('/', StringComparison.Ordinal);
        if (end < 0) return Scenes.Named(path);
        return Scenes.Named(path[..end])?.Child(path[(end + 1)..]) is { IsActive: true } part ? part : null;
    }

    /// <summary>
    /// Returns what to highlight: the item until the player picks it up, then its spot. Null while a screen keeps it from being dragged.
    /// </summary>
    private SceneObject? GetPlacementTarget(SceneObject item, SceneObject spot)
    {
        spot.Active = true;
        if (item.Get<TutorialSnappable>() is null) item.Add<TutorialSnappable>(snappable => snappable.channel = tutorial);
        if (Foreground.IsTaken && item.Get<Draggable>() is not null) return null;
        return item.Get<Draggable>() is { CanBeDragged: false } || item.Get<DragTranslate>() is { IsMoving: false } ? item : spot;
    }

    /// <summary>Moves the camera if an object is outside the view. The item that belongs there stays visible in any case.</summary>
    protected static void LookAt(SceneObject? place, SceneObject? item, float margin = Margin)
    {
        if (place is null || !Spotlight.IsInWorld(place)
            || Camera.Main is not { } camera || camera.Get<MoveToPosition>() is not { } cameraMover)
            return;
        var left = place.Position.X;
        var right = place.Position.X;
        if (item is not null)
        {
            left = MathF.Min(left, item.Position.X);
            right = MathF.Max(right, item.Position.X);
        }
        if (item is not null && right - left + 2 * margin > camera.View.Size.X)
        {
            left = item.Position.X;
            right = item.Position.X;
        }
        if (left - margin < camera.View.Min.X || right + margin > camera.View.Max.X)
            cameraMover.MoveTo(camera.Object.Position with { X = (left + right) / 2 });
    }

    /// <summary>Closes all screens that could hide what the tutorial shows, except the one that contains the tutorial.</summary>
    private void ClearScreen()
    {
        if (!ClearsScreen || plan is [{ isHint: true }, ..]) return; // hints don't close anything
        foreach (var dialog in Scenes.All<IDialog>().OrderBy(static dialog => dialog is Trellum.UI.Overlay))
            if (dialog.IsOpen && dialog is not TutorialUIManager && dialog.Panel is { } panel && !Object.IsBelow(panel.Object))
                dialog.Close();
    }

    private void AwaitPress(Button? button)
    {
        if (button == awaitedButton) return;
        awaitedButton.Alive()?.OnClick -= CompleteStep;
        awaitedButton = button;
        awaitedButton?.OnClick += CompleteStep;
    }
}
