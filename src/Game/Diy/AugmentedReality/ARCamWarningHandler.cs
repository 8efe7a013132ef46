using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>On screens of augmented reality: asks once a run to look where one walks.</summary>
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
