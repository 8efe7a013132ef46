using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;
using Game.Diy.Imaging;
using static Game.Guided.TutorialManager;

namespace Game.Diy.AugmentedReality;

// On devices that detect floors, the outline lies on the floor and photos need one. Two fingers scale and rotate the outline.
public sealed partial class PlacementIndicator
{
    private const float FadeDuration = 1; // seconds

    [Setup] private ARCamera arCamera = null!;
    [Setup] private Button captureButton = null!;
    [Setup] private Group moveTutorial = null!; // asks the player to look around until a floor is detected
    [Setup] private Color selectedColour = Color.White; // of the outline while two fingers touch the screen
    [Setup] private float minScale = 0.5f;
    [Setup] private float maxScale = 2;
    [Setup] private float distanceThreshold = 10; // metres; from this distance on, the outline has its largest scale
    [Setup] private float scaleSpeed = 1; // per second

    private readonly List<ARHit> hits = [];
    private Routine? fadeHintRoutine;
    private bool isARSupported;
    private bool isVisible; // whether a floor is detected
    private int? previousPlane;
    private float initalScale = 1; // the scale chosen with two fingers

    /// <summary>Whether a photo is being taken. The outline keeps its scale and angle meanwhile.</summary>
    public bool isCapturing { get; set; }

    private SceneObject visual => characterMaskImage.Object;

    protected override void OnFrame()
    {
        if (!isARSupported) return;
        moveTutorial.Object.Active = arCamera.CurrentPicture is not null && visual.IsActive; // photos of walls need no floor
        if (!moveTutorial.Object.Active) return;
        ARAvailabilityInitializer.Service.Raycast(hits);
        var isPinched = hits.Count > 0 && Pointer.Touches.Count > 1;
        captureButton.Interactable = hits.Count > 0 && !isPinched;
        characterMaskImage.Tint = isPinched ? selectedColour : Color.White;
        if (hits.Count > 0) PlaceOnFloor(hits[0]);
        else OnFloorLost();
    }

    [Operation]
    public void SetARSupported(bool value)
    {
        isARSupported = value;
        moveTutorial.Object.Active = false;
        characterMaskImage.Enabled = !value || isVisible;
    }

    /// <summary>Ends the capture, and shows the hint to look for a floor again.</summary>
    public void Restart()
    {
        StopRoutine(fadeHintRoutine);
        fadeHintRoutine = null;
        moveTutorial.Alpha = 1;
        isCapturing = false;
    }

    private void OnFloorLost()
    {
        arCamera.planesVisible = true;
        Restart();
        characterMaskImage.Enabled = isVisible = false;
    }

    private void PlaceOnFloor(ARHit floor)
    {
        if (!isVisible && !TutorialSerializer.HasFinishedTutorial(Tutorials.ARInteractionIntroduction))
            ShowTutorial(CompleteARInteractionTutorial);
        arCamera.planesVisible = false;
        characterMaskImage.Enabled = isVisible = true;
        fadeHintRoutine ??= StartRoutine(FadeHint());
        if (floor.Plane != previousPlane)
        {
            previousPlane = floor.Plane;
            initalScale = 1;
            visual.LocalScale = Vector3.One;
        }
        if (!isCapturing) UpdateTransform(floor.Distance);
    }

    private void UpdateTransform(float distance)
    {
        initalScale = Math.Clamp(initalScale * Pointer.Pinch, minScale, maxScale);
        var target = float.Lerp(minScale, maxScale, Math.Clamp(distance / distanceThreshold, 0, 1)) * initalScale;
        var scale = visual.LocalScale.X;
        scale = Math.Clamp(scale + Math.Clamp(target - scale, -scaleSpeed * Time.Delta, scaleSpeed * Time.Delta), minScale, maxScale);
        visual.LocalScale = new Vector3(scale, scale, 1);
        visual.LocalAngle += Pointer.Twist;
    }

    private IEnumerator<Wait> FadeHint()
    {
        for (var time = 0f; time < FadeDuration; time += Time.Delta)
        {
            moveTutorial.Alpha = 1 - time / FadeDuration;
            yield return Wait.Frame;
        }
        moveTutorial.Alpha = 0;
    }
}
