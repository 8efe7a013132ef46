using System.Globalization;
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App;
using Game.App.Services;
using Game.App.Touch;
using Game.Kitchen.Collections;

namespace Game.Kitchen.FullScreen;

/// <summary>
/// The view through a telescope, with a landscape that the player drags behind the lens. Birds are unlocked when they come into the lens.
/// They stay for a while, and others come after a pause. Both times also pass while the game is closed.
/// </summary>
public sealed class TelescopeFullScreenController : Component
{
    private const string BIRD_ANIM_FLYING = "IsFlying";
    private const string LAST_SPAWNED_TIME_STORED_SETTING_KEY = "Bird:LastSpawnedTime";
    private const string LAST_DESPAWN_TIME_STORED_SETTING_KEY = "Bird:LastDespawnTime";
    private const float ViewHeight = 10; // height of the view's template

    [Setup] private Mask maskImage = null!;
    [Setup] private Sprite viewImage = null!;
    [Setup] private SceneObject[] birdSpawnLocations = [];
    [Setup] private TelescopeBirdSpawnDataList birdSpawnDataList = null!;
    [Setup] private float timeToLand = 1;
    [Setup] private int birdLifetime = 120;
    [Setup] private int birdSpawnerCooldownPeriod = 30;

    private SceneObject?[] spawnedBirdList = []; // one for each location
    private bool[] isLanding = [];
    private Vector2 prevPosition;
    private Vector2 viewImageClampMin;
    private Vector2 viewImageClampMax;
    private bool canSpawnBirds = true;
    private bool isShown;

    private Vector2 LensCenter => maskImage.Bounds.Center;

    /// <summary>The radius of the round lens. The mask may be wider than the lens, but has the same height.</summary>
    private float maskRadius => maskImage.Bounds.Size.Y / 2;

    protected override void OnCreated()
    {
        spawnedBirdList = new SceneObject?[birdSpawnLocations.Length];
        isLanding = new bool[birdSpawnLocations.Length];
        if (GetSecondsSince(LAST_DESPAWN_TIME_STORED_SETTING_KEY) < birdSpawnerCooldownPeriod) canSpawnBirds = false;
    }

    protected override void OnFrame()
    {
        if (isShown) MoveInFrontOfCamera(); // the camera moves if the window is resized near the end of the room
    }

    protected override void OnDestroyed()
    {
        UnsubscribeFromDrags();
        SaveCurrentTime(LAST_DESPAWN_TIME_STORED_SETTING_KEY);
    }

    [Operation]
    public void OnShow()
    {
        DespawnBirds();
        MoveInFrontOfCamera();
        SubscribeToDrags();
        isShown = true;
        MeasureRange();
        if (IsPauseOver()) canSpawnBirds = true;
        if (canSpawnBirds) SpawnBirds();
        for (var i = 0; i < spawnedBirdList.Length; i++) UnlockIfBirdVisible(i);
    }

    [Operation]
    public void OnDismiss()
    {
        isShown = false;
        UnsubscribeFromDrags();
        DespawnBirds();
    }

    private void MoveInFrontOfCamera()
    {
        if (Camera.Main is not { } camera) return;
        Object.Position = new Vector3(camera.View.Center, Object.Position.Z);
        Object.LocalScale = new Vector3(camera.View.Size.Y / ViewHeight);
    }

    /// <summary>Lets drags move the landscape. The place behind the view still gets no input.</summary>
    private void SubscribeToDrags()
    {
        if (Get<FullScreenInteraction>() is { } view) InputHandler.Holds.Remove(view);
        InputHandler.OnDragStartEvent += SetOnDragBegin;
        InputHandler.OnDraggedEvent += MoveTelescopeView;
        InputHandler.OnDragEndEvent += ResetOnDragEnd;
    }

    private void UnsubscribeFromDrags()
    {
        InputHandler.OnDragStartEvent -= SetOnDragBegin;
        InputHandler.OnDraggedEvent -= MoveTelescopeView;
        InputHandler.OnDragEndEvent -= ResetOnDragEnd;
    }

    /// <summary>Centres the landscape, and measures how far it can be dragged before its edge comes into the lens.</summary>
    private void MeasureRange()
    {
        viewImage.Object.LocalPosition = Vector3.Zero;
        var lens = maskImage.Bounds;
        var view = viewImage.Bounds;
        var margin = new Vector2((lens.Size.X - lens.Size.Y) / 2, 0);
        viewImageClampMin = (lens.Max - view.Max - margin) / Object.Scale;
        viewImageClampMax = (lens.Min - view.Min + margin) / Object.Scale;
    }

    /// <summary>Whether the previous birds have left, and the pause after them is over.</summary>
    private bool IsPauseOver() =>
        GetSecondsSince(LAST_DESPAWN_TIME_STORED_SETTING_KEY) > birdSpawnerCooldownPeriod
        && GetSecondsSince(LAST_SPAWNED_TIME_STORED_SETTING_KEY) > birdLifetime;

    private void SpawnBirds()
    {
        for (var i = 0; i < birdSpawnLocations.Length; i++)
        {
            if (GetRandomBirdToSpawn()?.birdPrefab is not { } bird) continue;
            spawnedBirdList[i] = SpawnBirdAtTransform(bird, i, birdSpawnLocations[i]);
            canSpawnBirds = false;
        }
        if (!canSpawnBirds) SaveCurrentTime(LAST_SPAWNED_TIME_STORED_SETTING_KEY);
    }

    private TelescopeBirdSpawnData? GetRandomBirdToSpawn() =>
        WeightedDraw.Choose(birdSpawnDataList.data, static bird => bird.spawnWeight);

    /// <summary>Creates a bird, which flies in if its location is in the lens, and already sits there if not.</summary>
    private SceneObject SpawnBirdAtTransform(SceneObject template, int index, SceneObject location)
    {
        var bird = template.Copy(location.Position, viewImage.Object);
        if (!IsInLens(location)) return bird;
        bird.Get<Animator>()?.SetFlag(BIRD_ANIM_FLYING, true);
        var distance = maskRadius + 1;
        bird.Position += new Vector3(-distance, distance, 0);
        StartRoutine(MoveTowardsTransform(bird, index, location));
        return bird;
    }

    private IEnumerator<Wait> MoveTowardsTransform(SceneObject bird, int index, SceneObject location)
    {
        isLanding[index] = true;
        for (var timeLeft = timeToLand - Time.Delta; timeLeft > 0; timeLeft -= Time.Delta)
        {
            if (bird.IsDestroyed) yield break;
            bird.Position = Vector3.Lerp(bird.Position, location.Position, Math.Min(1, Time.Delta / timeLeft));
            yield return Wait.Frame;
        }
        isLanding[index] = false;
        if (bird.IsDestroyed) yield break;
        bird.Position = location.Position;
        bird.Get<Animator>()?.SetFlag(BIRD_ANIM_FLYING, false);
        UnlockIfBirdVisible(index);
    }

    private void DespawnBirds()
    {
        if (GetSecondsSince(LAST_SPAWNED_TIME_STORED_SETTING_KEY) <= birdLifetime || spawnedBirdList.All(static bird => bird is null))
            return;
        foreach (var bird in spawnedBirdList) bird?.Destroy();
        Array.Clear(spawnedBirdList);
        SaveCurrentTime(LAST_DESPAWN_TIME_STORED_SETTING_KEY);
    }

    private void SetOnDragBegin(Hit hit, ref bool hasPickedUpObject) => prevPosition = hit.Point;

    private void MoveTelescopeView(Hit hit)
    {
        var landscape = viewImage.Object;
        var moved = landscape.LocalPosition.Flat() + (hit.Point - prevPosition) / Object.Scale;
        landscape.LocalPosition = new Vector3(Vector2.Clamp(moved, viewImageClampMin, viewImageClampMax), landscape.LocalPosition.Z);
        prevPosition = hit.Point;
        for (var i = 0; i < spawnedBirdList.Length; i++) UnlockIfBirdVisible(i);
    }

    private void ResetOnDragEnd(Hit hit) => prevPosition = default;

    private void UnlockIfBirdVisible(int index)
    {
        if (!isShown || isLanding[index] || spawnedBirdList[index] is not { } bird || !IsInLens(bird)) return;
        if (birdSpawnDataList.GetCollectionItemData(bird.Name) is { } found) CollectionsListOverlay.Unlock(found, bird, maskImage.Bounds);
    }

    private bool IsInLens(SceneObject sceneObject) => Vector2.Distance(sceneObject.Position.Flat(), LensCenter) < maskRadius;

    /// <summary>
    /// Returns the seconds since a saved time; <see cref="int.MaxValue"/> if there is none, or if the clock was set back before it.
    /// </summary>
    private static int GetSecondsSince(string setting)
    {
        if (!DateTime.TryParse(Settings.GetText(setting), CultureInfo.InvariantCulture, out var moment)) return int.MaxValue;
        var seconds = (ExternalServices.Now - moment).TotalSeconds;
        return seconds is >= 0 and < int.MaxValue ? (int)seconds : int.MaxValue;
    }

    private static void SaveCurrentTime(string setting) =>
        Settings.SetText(setting, ExternalServices.Now.ToString(CultureInfo.InvariantCulture));
}
