using Engine;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Game.Diy.Imaging;

/// <summary>Shows the pictures of all webcams, one at a time, so that adults can check a camera that doesn't work in the game.</summary>
public sealed class camFeed : Component
{
    private const int None = -1;

    [Setup] private Image camTex = null!;

    private IReadOnlyList<ICamera> devices = [];
    private int prevCamID = None;

    /// <summary>The index of the camera that is shown, or -1 for none.</summary>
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
