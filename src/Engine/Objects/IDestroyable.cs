namespace Engine.Objects;

/// <summary>An object that can be destroyed: a scene object or a component.</summary>
public interface IDestroyable
{
    /// <summary>Whether it has been destroyed. Treat it like null then.</summary>
    bool IsDestroyed { get; }
}
