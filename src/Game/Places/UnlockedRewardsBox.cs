using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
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

    public Routine EnableBox() => StartRoutine(WaitAndEnableBox());

    /// <summary>All of it falls out, once. Who leaves a moment too early finds it beside the box, and no empty one.</summary>
    public void Open()
    {
        if (rewards.Count == 0) return;
        smoke.Active = mainGameObject.Active = true;
        foreach (var reward in rewards) reward.Copy(AnyPlace()).Get<Draggable>()?.Spawned();
        rewards.Clear();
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
        OnFinishedSpawning();
    }

    private IEnumerator<Wait> WaitAndEnableBox()
    {
        yield return Wait.Seconds(Pause);
        Open();
    }

    private Vector3 AnyPlace()
    {
        var (left, right) = (leftSpawnposition.Position.Flat(), rightSpawnPosition.Position.Flat());
        return new Vector3(left + (right - left) * new Vector2(Chance.Dice.NextSingle(), Chance.Dice.NextSingle()), 0);
    }
}
