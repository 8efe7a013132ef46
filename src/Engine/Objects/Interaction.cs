using System.Reflection;

namespace Engine.Objects;

/// <summary>One operation that content has wired up: on whom, what, and with which values.</summary>
public sealed class Interaction
{
    private readonly IMortal target;
    private readonly MethodInfo? operation;
    private readonly object?[] arguments;

    /// <summary>An operation of a component.</summary>
    public Interaction(Component target, MethodInfo operation, params object?[] arguments) => (this.target, this.operation, this.arguments) = (target, operation, arguments);

    /// <summary>Switches an object on or off: what every object offers.</summary>
    public Interaction(SceneObject target, bool activate) => (this.target, arguments) = (target, [activate]);

    public IMortal Target => target;

    /// <summary>Runs it; on something that is gone it does nothing.</summary>
    public void Invoke()
    {
        if (target.IsGone) return;
        try
        {
            if (target is SceneObject thing) thing.Active = (bool)arguments[0]!;
            else operation!.Invoke(target, arguments);
        }
        catch (TargetInvocationException failure) { Log.Failure(ToString(), failure.InnerException!); }
        catch (Exception failure) { Log.Failure(ToString(), failure); }
    }

    public override string ToString() => operation is null ? $"{target} {((bool)arguments[0]! ? "Activate" : "Deactivate")}" : $"{target}.{operation.Name}";
}
