using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Runs interactions some time after a button is pressed, so that its animation can finish first.</summary>
public sealed class DelayedButtonPress : Component
{
    [Setup] private float time;
    [Setup] private InteractionList onPress = new();

    protected override void OnCreated() => Get<Button>()?.OnClick += OnButtonPress;

    protected override void OnDestroyed() => Get<Button>()?.OnClick -= OnButtonPress;

    private void OnButtonPress() => StartRoutine(RunAfterDelay());

    private IEnumerator<Wait> RunAfterDelay()
    {
        yield return Wait.Seconds(time);
        onPress.InvokeAll();
    }
}
