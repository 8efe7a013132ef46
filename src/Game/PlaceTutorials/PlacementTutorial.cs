using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Guided.Talking;
using Game.PlaceTutorials.Snapping;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.PlaceTutorials;

/// <summary>Explains how to move an item that is new in the scene, and then how to place it.</summary>
public sealed class PlacementTutorial : StepByStepTutorial
{
    private const float ButtonMargin = 2; // world units at the edge of the view that buttons may hide

    [Setup] private StaticObjectPlacer sceneEditor = null!;
    [Setup] private Button confirmButton = null!;
    [Setup] private SceneObject? placementObject; // a hand that shows how to drag
    [Setup] private SceneEditTutorial? sceneEditTutorial;
    [Setup] private List<Button> buttonsToHide = []; // disabled until the item was moved
    [Setup] private Button? infoButton;
    [Setup] private Button? zoomButton;
    [Setup] private string placementMessage = "";

    private Action? callback;
    private Routine? followRoutine;
    private DIYObject? item;
    private bool wasDraggedIn;

    public override SceneObject? LastItem => item.Alive()?.Object;

    protected override bool ClearsScreen => false;

    protected override bool IsAboutPlacedItem => true;

    /// <summary>Moves the item; null if the player has placed it, or has picked up another one.</summary>
    private DragTranslate? Mover =>
        sceneEditor.CurrentObject.Alive() is { } held && item is not null && held.IsLike(item) ? held.Get<DragTranslate>() : null;

    /// <param name="placementMessage">What the guide says. A short line is enough.</param>
    /// <param name="callback">Called after the message.</param>
    public void ShowPlacementMessage(string placementMessage, Action? callback = null)
    {
        this.placementMessage = placementMessage;
        this.callback = callback;
        Initialize();
    }

    /// <summary>Explains the other editing functions as well.</summary>
    /// <param name="name">The name of the item.</param>
    [Operation]
    public void ShowPlacemenetTutorial(string name) => sceneEditTutorial.Alive()?.Initialize(name);

    /// <summary>Enables the buttons again that were disabled while the item was placed.</summary>
    [Operation]
    public void TurnOnObjectPickerButtons()
    {
        infoButton.Alive()?.Interactable = true;
        zoomButton.Alive()?.Interactable = true;
    }

    /// <summary>Leaves out the dragging if the player has just dragged the item into the scene.</summary>
    protected override IEnumerable<Step> Plan()
    {
        wasDraggedIn = Pointer.IsDown;
        if (!wasDraggedIn) yield return new Step { until = Until.Placed };
        yield return new Step { target = confirmButton.Object, until = Until.Pressed, isHint = true };
    }

    protected override IEnumerator<Wait> Introduce()
    {
        item = sceneEditor.CurrentObject.Alive();
        followRoutine = StartRoutine(FollowItem());
        yield return Wait.While(static () => Pointer.IsDown);
        if (wasDraggedIn) yield break;
        placementObject.Show(true);
        foreach (var button in buttonsToHide) button.Alive()?.Interactable = false;
        infoButton.Alive()?.Interactable = false;
        zoomButton.Alive()?.Interactable = false;
        var spot = TutorialSnapPoint.SnapPoints.FirstOrDefault()?.Object;
        LookAt(spot ?? LastItem, LastItem, spot is null ? GuideMargin : ButtonMargin);
        Spotlight.PointAt(spot ?? LastItem, hasDarkPanels: false, hasHand: false); // the dialogue doesn't hide the item anyway
        if (placementMessage.Length > 0)
            yield return StartRoutine(Say(Dialogue.FromLine(Dialogue.Speaker.Vessa, Dialogue.Pose.Happy, placementMessage)));
        HidePlacementTutorial();
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        TutorialSnapPoint.onSnappedEvent -= EnableButtons;
        if (on) TutorialSnapPoint.onSnappedEvent += EnableButtons;
    }

    protected override void CleanUp()
    {
        StopRoutine(followRoutine);
        EnableButtons();
        TurnOnObjectPickerButtons();
        base.CleanUp();
    }

    /// <summary>Ends the highlight after the message. The hand stays until the item was moved.</summary>
    private void HidePlacementTutorial()
    {
        Spotlight.PointAt(null, hasDarkPanels: false);
        callback.Raise();
    }

    /// <summary>Waits until the item was moved, to its spot if there is one. Ends the tutorial once the item is placed.</summary>
    private IEnumerator<Wait> FollowItem()
    {
        yield return Wait.Frame; // if the item is placed already, this tutorial can be cancelled only after it has begun
        yield return Wait.Until(() => Mover is null or { IsMoving: true });
        yield return Wait.While(() => Mover is { IsMoving: true });
        if (TutorialSnapPoint.SnapPoints.Count == 0) EnableButtons();
        // TryCompleteStep returns false as long as the message is shown, since its step only begins afterwards.
        yield return Wait.Until(() => Mover is null || (TutorialSnapPoint.SnapPoints.Count == 0 && TryCompleteStep(Until.Placed)));
        yield return Wait.Until(() => Mover is null);
        Cancel();
    }

    private void EnableButtons()
    {
        placementObject.Show(false);
        foreach (var button in buttonsToHide) button.Alive()?.Interactable = true;
    }
}
