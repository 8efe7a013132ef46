using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>A further condition of a <see cref="Predicate"/>, and the operator that joins it to those before it.</summary>
public sealed class ConditionOperatorData
{
    [Setup] private Operator op;
    [Setup] private Condition condition = null!;

    public enum Operator { AND, OR }

    public Condition Condition => condition;

    public bool CheckWith(bool previousResult) =>
        op == Operator.AND ? previousResult && condition.Result : previousResult || condition.Result;
}
