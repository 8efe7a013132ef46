using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Shows and does what belongs to one platform alone. Desktops get all that the first one has.</summary>
public sealed class PlatformChecker : Component
{
    [Setup] private List<SceneObject> enableIfAndroid = [];
    [Setup] private List<SceneObject> enableIfIos = [];
    [Setup] private InteractionList ifAndroid = new();
    [Setup] private InteractionList ifIos = new();

    protected override void OnStarted() => Execute(isAndroid: true);

    public void Execute(bool isAndroid)
    {
        Switch(enableIfAndroid, isAndroid);
        Switch(enableIfIos, !isAndroid);
        (isAndroid ? ifAndroid : ifIos).InvokeAll();
    }

    private static void Switch(List<SceneObject> things, bool on)
    {
        foreach (var thing in things)
            if (!thing.IsGone) thing.Active = on;
    }
}
