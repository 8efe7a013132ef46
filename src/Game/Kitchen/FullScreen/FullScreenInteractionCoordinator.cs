using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;
using Game.WorldModel;

namespace Game.Kitchen.FullScreen;

/// <summary>Shows one full-screen view at a time, and returns to the game afterwards. Each place has one coordinator.</summary>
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

    /// <summary>Raised when a view was closed and the game is visible again.</summary>
    public static event Action? OnFullScreenInteractionDismissedEvent;

    public static bool IsShowingInteraction => currentActiveInteraction.Alive() is not null;

    bool IDialog.IsOpen => IsShowingInteraction;

    protected override void OnCreated()
    {
        dragCoordinator = dragCoordinatorSceneRef;
        dismissButton = dismissButtonSceneRef;
        uiElementsToHide = uiElementsToHideInScene;
        dismissButtonSceneRef.OnClick += Dismiss;
        alternateDismissButtonSceneRef?.OnClick += Dismiss;
    }

    protected override void OnDestroyed()
    {
        dragCoordinator = null;
        dismissButton = null;
        uiElementsToHide = [];
    }

    void IDialog.Close() => Dismiss();

    /// <summary>Shows a view, and closes the previous one.</summary>
    public static void Show(FullScreenInteraction interactionToShow)
    {
        Dismiss();
        ClosePickers();
        ShowUIElements(false);
        if (!interactionToShow.ShouldSkipDismissButton) dismissButton.Alive()?.Object.Active = true;
        dragCoordinator.Alive()?.DeregisterEventHandlers();
        Foreground.Take(interactionToShow);
        if (!interactionToShow.ShouldHideGameCanvas) Foreground.PlaceButtons.Remove(interactionToShow);
        currentActiveInteraction = interactionToShow;
        interactionToShow.RunInteractions(isShown: true);
    }

    /// <summary>Closes the current view.</summary>
    public static void Dismiss()
    {
        if (currentActiveInteraction is not { IsDestroyed: false } interaction) return;
        currentActiveInteraction = null; // the view may call this method again while it closes
        interaction.RunInteractions(isShown: false);
        dismissButton.Alive()?.Object.Active = false;
        Foreground.Leave(interaction);
        if (dragCoordinator is not { IsBeingDestroyed: false } coordinator) return; // the place itself is closing
        coordinator.RegisterEventHandlers();
        ClosePickers();
        ShowUIElements(true);
        OnFullScreenInteractionDismissedEvent.Raise();
    }

    /// <summary>Closes this view, if it is the current one.</summary>
    public static void Dismiss(FullScreenInteraction interaction)
    {
        if (currentActiveInteraction == interaction) Dismiss();
    }

    private static void ClosePickers()
    {
        Foreground.Clear();
        InputHandler.Instance?.EnableInputs = true;
    }

    private static void ShowUIElements(bool isVisible)
    {
        foreach (var part in uiElementsToHide) part.Show(isVisible);
    }
}
