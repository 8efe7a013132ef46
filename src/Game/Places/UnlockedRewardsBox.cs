using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.WorldModel;

namespace Game.Places;

/// <summary>A gift box with everything that the player was given for full pages. It opens by itself, and all of it falls out.</summary>
public sealed class UnlockedRewardsBox : Component
{
    private const float Pause = 0.5f;

    [Setup] private SceneObject smoke = null!;
    [Setup] private SceneObject mainGameObject = null!;
    [Setup] private SceneObject leftSpawnposition = null!;
    [Setup] private SceneObject rightSpawnPosition = null!;

    private readonly List<SceneObject> rewards = [];

    /// <summary>Gets the rewards ready, unseen.</summary>
    public void Initialize(IEnumerable<string> rewardNames, Action OnFinishedSpawning)
    {
        mainGameObject.Active = false;
        StartRoutine(LoadRewards(rewardNames, OnFinishedSpawning));
    }

    /// <summary>It wakes, and all of it falls out around the middle of the view. Asleep it can't take these steps itself.</summary>
    public IEnumerator<Wait> EnableBox()
    {
        yield return Wait.Seconds(Pause);
        Object.SetParent(null);
        Object.Active = smoke.Active = mainGameObject.Active = true;
        foreach (var reward in rewards) reward.Copy(AnyPlace()).Get<Draggable>()?.Spawned();
        Arrival.Put(Object, Object.Position);
        Get<Draggable>()?.Spawned();
    }

    /// <summary>Whatever is missing by now is left out.</summary>
    private IEnumerator<Wait> LoadRewards(IEnumerable<string> rewardNames, Action OnFinishedSpawning)
    {
        foreach (var name in rewardNames)
        {
            var template = Assets.Template(name);
            yield return template;
            if (template.Result is { } reward) rewards.Add(reward);
            else Log.Warning($"{Path}: there is no reward {name} any more");
        }
        Object.Active = false; // who leaves before it opens shall not find an empty one tomorrow
        OnFinishedSpawning();
    }

    private Vector3 AnyPlace()
    {
        var (left, right) = (leftSpawnposition.Position.Flat(), rightSpawnPosition.Position.Flat());
        return new Vector3(left + (right - left) * new Vector2(Chance.Dice.NextSingle(), Chance.Dice.NextSingle()), 0);
    }
}
