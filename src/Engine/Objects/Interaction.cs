using System.Reflection;

namespace Engine.Objects;

/// <summary>A call that content defines: a target, an operation and its arguments.</summary>
public sealed class Interaction
{
    private readonly IDestroyable target;
    private readonly MethodInfo? operation;
    private readonly object?[] arguments;

    /// <summary>Calls an operation of a component.</summary>
    public Interaction(Component target, MethodInfo operation, params object?[] arguments) =>
        (this.target, this.operation, this.arguments) = (target, operation, arguments);

    /// <summary>Activates or deactivates an object.</summary>
    public Interaction(SceneObject target, bool activate)
    {
        this.target = target;
        arguments = [activate];
    }

    public IDestroyable Target => target;

    /// <summary>Makes the call, or does nothing if the target has been destroyed. Exceptions are logged.</summary>
    public void Invoke()
    {
        if (target.IsDestroyed) return;
        try
        {
            if (target is SceneObject thing) thing.Active = (bool)arguments[0]!;
            else operation!.Invoke(target, arguments);
        }
        catch (TargetInvocationException failure) { Log.Failure(ToString(), failure.InnerException!); }
        catch (Exception failure) { Log.Failure(ToString(), failure); }
    }

    public override string ToString() =>
        operation is null ? $"{target} {((bool)arguments[0]! ? "Activate" : "Deactivate")}" : $"{target}.{operation.Name}";
}
