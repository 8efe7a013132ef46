/*
 * Turns taps into a choice of the piece to arrange. OnFrame follows a single finger from its start
 * to its end and decides whether it was a tap; FindCandidate then picks a piece at that point and
 * GetVisible replaces one hidden under a cover by the furniture around it. Choose hands the result
 * to the StaticObjectPlacer, always ending the previous placement first. The selected piece is
 * remembered here only to know whether a tap on an empty spot has something to finish.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>Selects the piece that the player taps while a scene is being arranged.</summary>
public sealed class DiySceneEditor : Component
{
    [Setup] private StaticObjectPlacer staticObjectPlacer = null!;
    [Setup] private float tapTimeout = 0.25f;
    [Setup] private LayerMask ignoreRaycastLayerMask;

    /// <summary>
    /// Reused between taps to avoid allocation. Only the entries below the returned count belong to
    /// the current query; the rest are left from earlier ones. At most 40 hits fit.
    /// </summary>
    private readonly Hit[] hits = new Hit[40];
    private DIYObject? currentSelectedObject;
    private Vector2 tapStart; // in screen coordinates, because the view may move with the finger
    private double tapStartTime;
    /// <summary>
    /// Decided when the finger goes down and only ever withdrawn after that, until the next touch
    /// begins.
    /// </summary>
    private bool canBeTap;

    /// <summary>
    /// A piece may be destroyed while it is selected, and then counts as not selected.
    /// </summary>
    public bool IsObjectSelected => currentSelectedObject.Alive() is not null;

    protected override void OnFrame()
    {
        // A second finger spoils the tap for good. When it is lifted first, the remaining finger's
        // end still isn't taken for a tap.
        if (Pointer.Touches.Count > 1) canBeTap = false;
        if (Pointer.Touches is not [var touch] || Camera.Main is not { } camera) return;
        var position = camera.ScreenToWorld(touch.Position);
        if (touch.Phase == TouchPhase.Began)
        {
            tapStartTime = Time.Now;
            tapStart = touch.Position;
            // A touch that begins while something is selected belongs to that selection, even if
            // it is released before the finger is lifted.
            canBeTap = !Selection.IsAnythingSelected;
        }
        else if (touch.Phase == TouchPhase.Ended && canBeTap && (HasBarelyMoved() || Time.Now - tapStartTime <= tapTimeout))
            Choose(GetVisible(FindCandidate(position)));

        // Either this or a short touch is enough for a tap: a still finger may rest for a second,
        // and a 0.2 s touch may slide. Both points are converted with the present camera. If the
        // view followed the finger, a world position stored at the start would still lie under it,
        // and a long drag would look like no movement.
        bool HasBarelyMoved() => Vector2.Distance(position, camera.ScreenToWorld(tapStart)) <= DragTranslate.TapTolerance;
    }

    protected override void OnDisabled() => DeselectObject();

    public void DeselectObject() => currentSelectedObject = null;

    private void Choose(DIYObject? candidate)
    {
        if (candidate is null)
        {
            // A tap on an empty spot with nothing selected must not disturb the placer.
            if (!IsObjectSelected) return;
            staticObjectPlacer.PlaceAndEnd();
            DeselectObject();
            staticObjectPlacer.Show();
        }
        else if (candidate != staticObjectPlacer.CurrentObject && candidate.Get<Character>() is null)
        {
            // Reached only for a piece that the placer doesn't hold yet and that isn't a
            // character. The old piece is put down before the placer gets the new one.
            staticObjectPlacer.PlaceAndEnd();
            currentSelectedObject = candidate;
            staticObjectPlacer.ShowIntermediateSceneFor(candidate.Object, isNew: false, showDuplicateButton: candidate is DIYStaticObject);
        }
    }

    /// <summary>Returns the frontmost piece at a position, or the one that stands on it, as a microphone does on a stage.</summary>
    private DIYObject? FindCandidate(Vector2 position)
    {
        // With no direction and no length the ray is a point, so it returns what lies under the
        // finger.
        var count = Space.Ray(position, default, 0, hits, LayerMask.All & ~ignoreRaycastLayerMask);
        // If the frontmost hit belongs to no piece, the tap counts as empty, even if a piece lies
        // behind it.
        if (count == 0 || hits[0].Collider!.FindAbove<DIYObject>() is not { } candidate) return null;
        if (candidate is not DIYStaticObject) return candidate;
        for (var i = 1; i < count; i++)
        {
            // Skips colliders without a Base and the candidate's own. The first other Base settles
            // the matter, and hits behind it are not examined.
            if (hits[i].Collider!.Get<Base>() is not { } other || other.Object == candidate.Object) continue;
            // A static piece on a higher layer wins: with the stage on layer 3 and a microphone on
            // layer 5, the microphone is chosen. If both are on layer 3, it is chosen only if it
            // hangs below the stage in the object tree.
            if (other.Get<DIYStaticObject>() is { } piece && GetLayer(piece) > GetLayer(candidate)) return piece;
            return other.Object.IsBelow(candidate.Object) && other.Get<DIYObject>() is { } onTop ? onTop : candidate;
        }
        return candidate;
    }

    /// <summary>Returns the piece, or the furniture around it if the piece is hidden there, for instance behind a closed curtain.</summary>
    private static DIYObject? GetVisible(DIYObject? piece) =>
        piece?.Object.Parent is { } holder && Covers.IsCovered(holder) ? GetVisible(holder.FindAbove<DIYObject>()) : piece;

    /// <summary>
    /// A sorting group comes first, as it orders everything under it as one. Only without one does
    /// a sprite below the piece decide.
    /// </summary>
    private static int GetLayer(DIYObject piece) =>
        SortingLayers.IndexOf((piece.Get<SortingGroup>() ?? (Layered?)piece.Object.FindBelow<Sprite>())?.Layer ?? "");
}
