using Engine.Objects;
using Game.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Characters;

/// <summary>A person of the doll's house.</summary>
public class Character : Component
{
    /// <summary>How far in front of a person's own parts the things lie that stand on what she carries.</summary>
    public const int snappableSortingOrderOffset = 50;

    private List<CharacterSnapPoint> characterSnapPoints = [];

    /// <summary>Someone took a thing in her hand.</summary>
    public static event Action<Character, SceneObject>? OnHoldEvent;

    /// <summary>Someone ate a thing.</summary>
    public static event Action<Character, SceneObject>? OnEdibleConsumedEvent;

    public void Hold(SceneObject thing) => OnHoldEvent.Raise(this, thing);

    public void Consume(SceneObject edible) => OnEdibleConsumedEvent.Raise(this, edible);

    public string GetName() => Get<Base>()?.GetName() ?? Name;

    protected override void OnCreated()
    {
        characterSnapPoints = Object.AllBelow<CharacterSnapPoint>(inactiveToo: true);
        CharacterList.allCharacters.Add(this);
    }

    protected override void OnDestroyed() => CharacterList.allCharacters.Remove(this);

    /// <summary>Snaps what she holds and wears, and what lies on that.</summary>
    public void InitializeSnapPoints()
    {
        foreach (var point in characterSnapPoints) point.Initialize();
        foreach (var point in Object.AllBelow<SnapPoint>()) point.Initialize();
    }

    /// <summary>What she holds and wears, by the places where she has it.</summary>
    public SnapPointData SerializeData(Func<Base, BaseData> getBaseData)
    {
        var points = characterSnapPoints.Where(static point => point.HasSnappables);
        return new SnapPointData { snapPointMap = points.ToDictionary(static point => point.Object.Name, point => point.SerializeData(getBaseData)) };
    }

    public virtual IEnumerator<Wait> DeserializeRefs(CharacterData characterData, Action<BaseData, Action<Snappable?>> getSnappable)
    {
        if (characterData.snapPointDataMap?.GetValueOrDefault(GetName())?.snapPointMap is not { } held) yield break;
        foreach (var point in characterSnapPoints)
            if (held.TryGetValue(point.Object.Name, out var data)) yield return StartRoutine(point.DeserializeRefs(data, getSnappable, useName: true));
    }
}
