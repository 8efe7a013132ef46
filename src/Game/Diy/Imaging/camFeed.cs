using Engine;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Game.Diy.Imaging;

/// <summary>Shows what the machine's webcams see, one after the other: for grown-ups whose camera sleeps.</summary>
public sealed class camFeed : Component
{
    private const int None = -1;

    [Setup] private Image camTex = null!;

    private IReadOnlyList<ICamera> devices = [];
    private int prevCamID = None;

    /// <summary>Whose picture is shown; -1 for nobody's.</summary>
    [Setup] public int camID { get; set; }

    protected override void OnStarted()
    {
        devices = Devices.Cameras;
        Log.Info($"Webcam available: {string.Join(", ", devices.Select(static device => device.Name))}");
    }

    protected override void OnFrame()
    {
        if (camID != prevCamID)
        {
            Find(prevCamID)?.Stop();
            Find(camID)?.Start();
            prevCamID = camID;
        }
        camTex.Picture = Find(camID)?.Picture;
    }

    protected override void OnDestroyed() => Find(prevCamID)?.Stop();

    [Operation]
    public void ShowNext() => camID = (camID + 1) % Math.Max(1, devices.Count);

    private ICamera? Find(int id) => id >= 0 && id < devices.Count ? devices[id] : null;
}
