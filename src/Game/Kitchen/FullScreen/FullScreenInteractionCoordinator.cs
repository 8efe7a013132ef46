using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;
using Game.WorldModel;

namespace Game.Kitchen.FullScreen;

/// <summary>Shows the one view that takes the whole screen, and brings the game back after it. There is one in each place.</summary>
public sealed class FullScreenInteractionCoordinator : Component, IDialog
{
    private static DragCoordinator? dragCoordinator;
    private static Button? dismissButton;
    private static SceneObject[] uiElementsToHide = [];
    private static FullScreenInteraction? currentActiveInteraction;

    [Setup] private DragCoordinator dragCoordinatorSceneRef = null!;
    [Setup] private Button dismissButtonSceneRef = null!;
    [Setup] private Button? alternateDismissButtonSceneRef;
    [Setup] private SceneObject[] uiElementsToHideInScene = [];

    /// <summary>A view has ended, and the game is back.</summary>
    public static event Action? OnFullScreenInteractionDismissedEvent;

    public static bool IsShowingInteraction => currentActiveInteraction.Alive() is not null;

    bool IDialog.IsOpen => IsShowingInteraction;

    protected override void OnCreated()
    {
        (dragCoordinator, dismissButton, uiElementsToHide) = (dragCoordinatorSceneRef, dismissButtonSceneRef, uiElementsToHideInScene);
        dismissButtonSceneRef.OnClick += Dismiss;
        alternateDismissButtonSceneRef?.OnClick += Dismiss;
    }

    protected override void OnDestroyed() => (dragCoordinator, dismissButton, uiElementsToHide) = (null, null, []);

    void IDialog.Close() => Dismiss();

    /// <summary>Shows a view; one that is there already makes room for it.</summary>
    public static void Show(FullScreenInteraction interactionToShow)
    {
        Dismiss();
        ClosePickers();
        SetActive(false);
        if (!interactionToShow.ShouldSkipDismissButton) dismissButton.Alive()?.Object.Active = true;
        dragCoordinator.Alive()?.DeregisterEventHandlers();
        Foreground.Take(interactionToShow);
        if (!interactionToShow.ShouldHideGameCanvas) Foreground.PlaceButtons.Remove(interactionToShow);
        currentActiveInteraction = interactionToShow;
        interactionToShow.React(isShown: true);
    }

    /// <summary>Ends whatever view is shown.</summary>
    public static void Dismiss()
    {
        if (currentActiveInteraction is not { IsGone: false } shown) return;
        currentActiveInteraction = null; // what it does at its end may dismiss it once more
        shown.React(isShown: false);
        dismissButton.Alive()?.Object.Active = false;
        Foreground.Leave(shown);
        if (dragCoordinator is not { IsDying: false } fingers) return; // the place itself is left
        fingers.RegisterEventHandlers();
        ClosePickers();
        SetActive(true);
        OnFullScreenInteractionDismissedEvent.Raise();
    }

    /// <summary>Ends this view, if it is the one that is shown.</summary>
    public static void Dismiss(FullScreenInteraction interaction)
    {
        if (currentActiveInteraction == interaction) Dismiss();
    }

    private static void ClosePickers()
    {
        Foreground.Clear();
        InputHandler.Instance?.EnableInputs = true;
    }

    private static void SetActive(bool active)
    {
        foreach (var part in uiElementsToHide) part.Show(active);
    }
}
