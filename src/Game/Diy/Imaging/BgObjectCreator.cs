using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Diy.Imaging;

/// <summary>Makes furniture and wall pictures from photos. They wait in the middle of the view until the player places them.</summary>
public sealed class BgObjectCreator : ObjectCreator
{
    /// <summary>Raised when the object was created, before it is shown.</summary>
    public static event Action<SceneObject>? OnBgObjectSpawnedEvent;

    /// <summary>Raised one frame later, when the object can be shown.</summary>
    public static event Action<SceneObject>? OnDiyObjectSpawnedEvent;

    protected override void OnAccept()
    {
        if (TakeCreatedObject() is not { } created) return;
        created.Position = new Vector3(Camera.Main?.Object.Position.Flat() ?? default, 0);
        LastSpawnedObject = created;
        OnBgObjectSpawnedEvent.Raise(created);
        StartRoutine(WaitAndShowFrame(created));
    }

    private IEnumerator<Wait> WaitAndShowFrame(SceneObject created)
    {
        Foreground.PlaceButtons.Add(this); // the catalogue, which opens with the object, would hide them again
        yield return Wait.Frame;
        Foreground.PlaceButtons.Remove(this);
        OnDiyObjectSpawnedEvent.Raise(created);
    }
}
