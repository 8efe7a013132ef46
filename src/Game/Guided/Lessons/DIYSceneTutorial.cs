using Engine.Objects;
using Game.UserScenes;

namespace Game.Guided.Lessons;

/// <summary>Teaches to decorate a scene. What was taken out is placed, and it is learned once the player is done with that, in whatever way.</summary>
public sealed class DIYSceneTutorial : DIYTutorial
{
    [Setup] private StaticObjectPlacer sceneEditor = null!;

    private Trellum.UI.Overlay? panel;

    protected override void Listen(bool on)
    {
        base.Listen(on);
        panel ??= sceneEditor.Get<Trellum.UI.Overlay>();
        if (panel.Alive() is null) return;
        panel!.OnDismissedEvent -= OnEditorClosed;
        if (on) panel.OnDismissedEvent += OnEditorClosed;
    }

    private void OnEditorClosed() => Hear(Until.Closed);
}
