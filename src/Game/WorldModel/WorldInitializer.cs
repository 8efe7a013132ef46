/*
 * Gives World its layers and bounds when the component is created, and declares it ready on start.
 * It also sets the drop animation of Draggable for the scene. The first tap then unmutes
 * draggables and turns the animation on, whatever the scene chose.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;

namespace Game.WorldModel;

/// <summary>Sets up <see cref="World"/> in scenes that aren't saved, and so have no GameLogic. A picture defines the bounds.</summary>
public sealed class WorldInitializer : Component
{
    [Setup] private InputHandler? inputHandler;
    [Setup] private Drawable? target;
    [Setup] private LayerMask floorsLayer;
    [Setup] private LayerMask surfacesLayer;
    [Setup] private bool animateDraggablesOnLoad;
    [Setup] private float maxZ = 4;
    [Setup] private float minZ = -3;

    protected override void OnCreated()
    {
        inputHandler?.EnableInputs = true;
        // Without a target, both corners are zero vectors, and minZ and maxZ have no effect.
        var (min, max) = target is null ? default : (new Vector3(target.Bounds.Min, minZ), new Vector3(target.Bounds.Max, maxZ));
        World.Initialize(floorsLayer, surfacesLayer, min, max, min, max);
        Draggable.shouldAnimateOnInitialDrop = animateDraggablesOnLoad;
        InputHandler.OnTapStartSuperEvent += OnFirstInteraction;
    }

    protected override void OnStarted() => World.Ready();

    protected override void OnDestroyed() => InputHandler.OnTapStartSuperEvent -= OnFirstInteraction;

    private void OnFirstInteraction(Hit hit)
    {
        Draggable.shouldMuteOnStart = false;
        Draggable.shouldAnimateOnInitialDrop = true;
        // Only the first tap counts. OnDestroyed may unsubscribe again, which does nothing.
        InputHandler.OnTapStartSuperEvent -= OnFirstInteraction;
    }
}
