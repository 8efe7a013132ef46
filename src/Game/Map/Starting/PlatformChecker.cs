/*
 * Shows one platform's objects, hides the other's and then invokes the matching interactions. The
 * start takes the Android branch; Execute is public, so a caller can switch the same objects to
 * iOS.
 */
using Engine.Objects;
using Game.App;

namespace Game.Map.Starting;

/// <summary>Shows objects and runs interactions that belong to one platform. Desktops count as Android.</summary>
public sealed class PlatformChecker : Component
{
    [Setup] private List<SceneObject> enableIfAndroid = [];
    [Setup] private List<SceneObject> enableIfIos = [];
    [Setup] private InteractionList ifAndroid = new();
    [Setup] private InteractionList ifIos = new();

    protected override void OnStarted() => Execute(isAndroid: true);

    public void Execute(bool isAndroid)
    {
        foreach (var platformObject in enableIfAndroid) platformObject.Show(isAndroid);
        // Runs second, so it decides for an object that is in both lists.
        foreach (var platformObject in enableIfIos) platformObject.Show(!isAndroid);
        (isAndroid ? ifAndroid : ifIos).InvokeAll();
    }
}
