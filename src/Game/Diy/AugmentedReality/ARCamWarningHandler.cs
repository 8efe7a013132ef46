using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Warns players to watch where they walk while they look at the camera's picture, once in each run of the game.</summary>
public sealed class ARCamWarningHandler : Component
{
    private static bool isARCamWarningShown;

    [Setup] private SceneObject ARWarningCanvas = null!;
    [Setup] private InteractionList cameraDismissEvent = new();
    [Setup] private List<Component> ARComponents = [];

    public bool isARSupported { get; private set; }

    protected override void OnEnabled()
    {
        if (isARCamWarningShown) return;
        isARCamWarningShown = true;
        ARWarningCanvas.Active = true;
        ARWarningCanvas.FindBelow<Trellum.UI.Overlay>()?.Show();
    }

    protected override void OnDisabled() => cameraDismissEvent.InvokeAll();

    [Operation]
    public void SetARSupported(bool value) => isARSupported = value;

    [Operation]
    public void EnableARComponents() => ARComponents.ForEach(static part => part.Enabled = true);

    [Operation]
    public void DisableARComponents() => ARComponents.ForEach(static part => part.Enabled = false);
}
