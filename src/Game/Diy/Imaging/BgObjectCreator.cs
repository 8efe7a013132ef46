using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Makes furniture and pictures on the wall out of photos: they don't fall into the room, but wait in the middle of the view until they are placed.</summary>
public sealed class BgObjectCreator : ObjectCreator
{
    /// <summary>It is there, but nobody sees it yet.</summary>
    public static event Action<SceneObject>? OnBgObjectSpawnedEvent;

    /// <summary>A frame later: now it can be shown.</summary>
    public static event Action<SceneObject>? OnDiyObjectSpawnedEvent;

    protected override void OnAccept()
    {
        if (TakeCreatedObject() is not { } created) return;
        created.Position = new Vector3(Camera.Main?.Object.Position.Flat() ?? default, 0);
        LastSpawnedObject = created;
        OnBgObjectSpawnedEvent.Raise(created);
        StartRoutine(WaitAndShowFrame(created));
    }

    private static IEnumerator<Wait> WaitAndShowFrame(SceneObject created)
    {
        yield return Wait.Frame;
        OnDiyObjectSpawnedEvent.Raise(created);
    }
}
