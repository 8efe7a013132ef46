using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>The switch of the frame counter.</summary>
public sealed class FPSCounterToggle : Component
{
    protected override void OnCreated()
    {
        if (Get<Toggle>() is { } toggle) toggle.Changed += OnToggled;
    }

    protected override void OnDestroyed()
    {
        if (Get<Toggle>() is { } toggle) toggle.Changed -= OnToggled;
    }

    private static void OnToggled(bool isOn)
    {
        if (isOn) FPSCounter.Show();
        else FPSCounter.Hide();
    }
}
