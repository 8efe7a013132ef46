using System.Numerics;
using Engine.Objects;

namespace Game.App;

/// <summary>Reuses copies of a template object, and creates more when all are in use.</summary>
public abstract class ObjectPool<T> : Component where T : Component
{
    [Setup] private int poolSize;
    [Setup] private SceneObject template = null!;
    [Setup] private SceneObject? parent;

    private bool hasInitialized;

    /// <summary>Raised when a copy has been returned to the pool.</summary>
    public event Action<T>? OnRetiredEvent;

    /// <summary>The copies that aren't in use; the first one is used next.</summary>
    public List<T> Available { get; } = [];

    protected List<T> InUse { get; } = [];

    protected override void OnCreated() => Initialize();

    /// <summary>Creates the first copies. The template itself is one of them if it already is a child of their parent.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        var isTemplateIncluded = parent is not null && template.Parent == parent;
        if (isTemplateIncluded) Available.Add(template.Get<T>()!);
        for (var i = isTemplateIncluded ? 1 : 0; i < poolSize; i++) Available.Add(CreateComponent());
    }

    public virtual T CreateComponent() => template.Copy(Vector3.Zero, parent).Get<T>()!;

    /// <summary>Returns a free copy. It is in the state in which it was returned to the pool.</summary>
    public virtual T GetNextAvailable()
    {
        Initialize();
        var copy = Available.Count > 0 ? Available[0] : CreateComponent();
        Available.Remove(copy);
        InUse.Add(copy);
        return copy;
    }

    /// <summary>Returns a copy to the pool. Ignored if it isn't in use, since it would be handed out twice otherwise.</summary>
    public virtual void Retire(T item)
    {
        if (!InUse.Remove(item)) return;
        Available.Add(item);
        OnRetiredEvent.Raise(item);
    }
}
