using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Guided.Talking;
using Game.Lessons.Spots;
using Game.UserScenes;
using Game.WorldModel.Made;

namespace Game.Lessons;

/// <summary>A piece has just come into the scene: a few words and a hand say that it can be pulled anywhere. When it has been, an arrow shows how it is put down.</summary>
public sealed class PlacementTutorial : Lesson
{
    private const float RoomForButtons = 2; // at the edge of the view

    [Setup] private StaticObjectPlacer sceneEditor = null!;
    [Setup] private Button confirmButton = null!;
    [Setup] private SceneObject? placementObject; // the hand that pulls
    [Setup] private SceneEditTutorial? sceneEditTutorial;
    [Setup] private List<Button> buttonsToHide = []; // until the piece has been moved
    [Setup] private Button? infoButton;
    [Setup] private Button? zoomButton;
    [Setup] private string placementMessage = "";

    private Action? callback;
    private Routine? following;
    private DIYObject? piece;
    private bool isKnown;

    public override SceneObject? Made => piece.Alive()?.Object;

    protected override bool ClearsScreen => false;

    protected override bool IsAboutPiece => true;

    /// <summary>Whoever takes up something else has put the piece down.</summary>
    private DragTranslate? Mover => sceneEditor.CurrentObject.Alive() is { } held && piece is not null && held.IsLike(piece) ? held.Get<DragTranslate>() : null;

    /// <param name="placementMessage">What is said; usually a short line is enough.</param>
    /// <param name="callback">Runs when it was heard.</param>
    public void ShowPlacementMessage(string placementMessage, Action? callback = null)
    {
        (this.placementMessage, this.callback) = (placementMessage, callback);
        Initialize();
    }

    /// <summary>Shows also what else can be done with a piece.</summary>
    /// <param name="name">What the piece is called.</param>
    [Operation]
    public void ShowPlacemenetTutorial(string name) => sceneEditTutorial.Alive()?.Initialize(name);

    /// <summary>What had to rest while the piece was placed can be pressed again.</summary>
    [Operation]
    public void TurnOnObjectPickerButtons()
    {
        infoButton.Alive()?.Interactable = true;
        zoomButton.Alive()?.Interactable = true;
    }

    /// <summary>Whoever has pulled the piece into the scene knows how that is done.</summary>
    protected override IEnumerable<Step> Plan()
    {
        isKnown = Pointer.IsDown;
        if (!isKnown) yield return new Step { until = Until.Placed };
        yield return new Step { target = confirmButton.Object, until = Until.Pressed, isHint = true };
    }

    protected override IEnumerator<Wait> Introduce()
    {
        piece = sceneEditor.CurrentObject.Alive();
        following = StartRoutine(Follow());
        yield return Wait.While(static () => Pointer.IsDown);
        if (isKnown) yield break;
        placementObject.Show(true);
        foreach (var button in buttonsToHide) button.Alive()?.Interactable = false;
        infoButton.Alive()?.Interactable = false;
        zoomButton.Alive()?.Interactable = false;
        var thing = piece.Alive()?.Object;
        var spot = TutorialSnapPoint.SnapPoints.FirstOrDefault()?.Object;
        LookAt(spot ?? thing, thing, spot is null ? RoomForGuide : RoomForButtons);
        Spotlight.PointAt(spot ?? thing, dims: false, taps: false); // the words leave the piece in sight anyway
        if (placementMessage.Length > 0) yield return StartRoutine(Say(Dialogue.Of(Dialogue.Speaker.Vessa, Dialogue.Pose.Happy, placementMessage)));
        HidePlacementTutorial();
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        TutorialSnapPoint.onSnappedEvent -= EnableButtons;
        if (on) TutorialSnapPoint.onSnappedEvent += EnableButtons;
    }

    protected override void Leave()
    {
        StopRoutine(following);
        EnableButtons();
        TurnOnObjectPickerButtons();
        base.Leave();
    }

    /// <summary>The message was heard; the hand stays until the piece has been pulled.</summary>
    private void HidePlacementTutorial()
    {
        Spotlight.PointAt(null, dims: false);
        callback.Raise();
    }

    /// <summary>Where a spot is marked, the piece has to reach it; elsewhere every place is right. Without a piece there is nothing left to say.</summary>
    private IEnumerator<Wait> Follow()
    {
        yield return Wait.Until(() => Mover is null or { IsMoving: true });
        yield return Wait.While(() => Mover is { IsMoving: true });
        if (TutorialSnapPoint.SnapPoints.Count == 0) EnableButtons();
        yield return Wait.Until(() => Mover is null || (TutorialSnapPoint.SnapPoints.Count == 0 && Hear(Until.Placed))); // the words may still have to end
        yield return Wait.Until(() => Mover is null);
        Cancel();
    }

    private void EnableButtons()
    {
        placementObject.Show(false);
        foreach (var button in buttonsToHide) button.Alive()?.Interactable = true;
    }
}
