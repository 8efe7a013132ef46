/*
 * Listens to the toggle on the same object from creation to destruction, and passes its new state
 * on to the static methods of FPSCounter.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows or hides the <see cref="FPSCounter"/>.</summary>
public sealed class FPSCounterToggle : Component
{
    protected override void OnCreated() => Get<Toggle>()?.Changed += OnToggled;

    protected override void OnDestroyed() => Get<Toggle>()?.Changed -= OnToggled;

    private static void OnToggled(bool isOn)
    {
        if (isOn) FPSCounter.Show();
        else FPSCounter.Hide();
    }
}
