using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.WorldModel;

namespace Game.Places;

/// <summary>A gift box that opens by itself and drops rewards that were lost with a save file.</summary>
public sealed class UnlockedRewardsBox : Component
{
    private const float DelayBeforeOpening = 0.5f;

    [Setup] private SceneObject smoke = null!;
    [Setup] private SceneObject mainGameObject = null!;
    [Setup] private SceneObject leftSpawnposition = null!;
    [Setup] private SceneObject rightSpawnPosition = null!;

    private readonly List<SceneObject> rewards = [];

    /// <summary>Loads the rewards while the box is hidden.</summary>
    public void Initialize(IEnumerable<string> rewardNames, Action OnFinishedSpawning)
    {
        mainGameObject.Active = false;
        StartRoutine(LoadRewards(rewardNames, OnFinishedSpawning));
    }

    /// <summary>Shows the box and drops its contents. Has to run as a routine of another component, since the box is inactive.</summary>
    public IEnumerator<Wait> EnableBox()
    {
        yield return Wait.Seconds(DelayBeforeOpening);
        Object.SetParent(null);
        Object.Active = smoke.Active = mainGameObject.Active = true;
        foreach (var reward in rewards) reward.Copy(GetRandomPosition()).Get<Draggable>()?.Spawned();
        FreePlaceFinder.PlaceInView(Object, Object.Position);
        Get<Draggable>()?.Spawned();
    }

    /// <summary>Loads the rewards one by one and leaves out those that no longer exist.</summary>
    private IEnumerator<Wait> LoadRewards(IEnumerable<string> rewardNames, Action OnFinishedSpawning)
    {
        foreach (var name in rewardNames)
        {
            var template = Assets.LoadTemplate(name);
            yield return template;
            if (template.Result is { } reward) rewards.Add(reward);
            else Log.Warning($"{Path}: the reward '{name}' couldn't be loaded and is left out");
        }
        Object.Active = false; // otherwise an empty box would be saved if the player leaves before it opens
        OnFinishedSpawning();
    }

    private Vector3 GetRandomPosition()
    {
        var left = leftSpawnposition.Position.Flat();
        var right = rightSpawnPosition.Position.Flat();
        return new Vector3(left + (right - left) * new Vector2(GameRandom.Shared.NextSingle(), GameRandom.Shared.NextSingle()), 0);
    }
}
