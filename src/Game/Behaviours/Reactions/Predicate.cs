/*
 * Evaluates a chain of conditions once at the start and again whenever one of them reports an
 * update while this component is enabled. Each evaluation that ends true runs the interactions and
 * then raises the event, even if the previous one was true as well.
 */
using Engine;
using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Joins conditions from left to right. Whenever one of them changes and the result is true, it runs interactions.</summary>
public sealed class Predicate : Component
{
    [Setup] private Condition firstCondition = null!;
    [Setup] private ConditionOperatorData[] conditionOperatorData = [];
    [Setup] private InteractionList onCompleted = new();
    [Setup] private bool debugMode;

    public event Action? OnTrueEvent;

    protected override void OnEnabled()
    {
        firstCondition.OnConditionUpdated += Evaluate;
        foreach (var entry in conditionOperatorData) entry.Condition.OnConditionUpdated += Evaluate;
    }

    protected override void OnStarted() => Evaluate();

    protected override void OnDisabled()
    {
        firstCondition.OnConditionUpdated -= Evaluate;
        foreach (var entry in conditionOperatorData) entry.Condition.OnConditionUpdated -= Evaluate;
    }

    private void Evaluate()
    {
        var isTrue = firstCondition.Result;
        // Each entry receives the result so far, so the order of the array matters and no operator
        // takes precedence.
        foreach (var entry in conditionOperatorData) isTrue = entry.CheckWith(isTrue);
        if (debugMode) Log.Info($"{Name}: {(isTrue ? "Completed" : "Not complete")}");
        if (!isTrue) return;
        onCompleted.InvokeAll();
        OnTrueEvent.Raise();
    }
}
