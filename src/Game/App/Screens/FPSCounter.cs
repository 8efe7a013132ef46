/*
 * Averages the frame rate over short intervals and writes it to a label. A static field holds the
 * instance, through which the static Show and Hide reach it; they do nothing while there is none.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows the number of frames per second.</summary>
public sealed class FPSCounter : Component
{
    private static FPSCounter? instance;

    [Setup] private Label text = null!;
    [Setup] private float updateInterval = 0.25f;

    private float timeSinceLastUpdate;
    private float accumulatedFps;
    private int numFrames;

    public static FPSCounter? Instance => instance.Alive();

    protected override void OnCreated() => this.TryKeepAcrossScenes(ref instance);

    protected override void OnFrame()
    {
        timeSinceLastUpdate += Time.RealDelta;
        // Sums the rates of single frames, so the result is their mean: frames of 0.01 s and 0.03
        // s give (100 + 33.3) / 2, shown as 67.
        accumulatedFps += 1 / Time.RealDelta;
        numFrames++;
        if (timeSinceLastUpdate < updateInterval) return;
        text.Text = $"FPS: {MathF.Ceiling(accumulatedFps / numFrames)}";
        timeSinceLastUpdate = 0;
        accumulatedFps = 0;
        numFrames = 0;
    }

    public static void Show() => SetVisible(true);

    public static void Hide() => SetVisible(false);

    private static void SetVisible(bool on) => Instance?.Object.Active = on;
}
