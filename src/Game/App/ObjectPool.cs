using System.Numerics;
using Engine.Objects;

namespace Game.App;

/// <summary>Keeps copies of one object ready, lends them out, and makes more when all are in use.</summary>
public abstract class ObjectPool<T> : Component where T : Component
{
    [Setup] private int poolSize;
    [Setup] private SceneObject template = null!;
    [Setup] private SceneObject? parent;

    private bool hasInitialized;

    /// <summary>This one came back.</summary>
    public event Action<T>? OnRetiredEvent;

    /// <summary>Ready to be lent, the next one first.</summary>
    public List<T> Available { get; } = [];

    protected List<T> InUse { get; } = [];

    protected override void OnCreated() => Initialize();

    /// <summary>Makes the first copies. A model that already hangs where the copies go is one of them.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        var isModelIncluded = parent is not null && template.Parent == parent;
        if (isModelIncluded) Available.Add(template.Get<T>()!);
        for (var i = isModelIncluded ? 1 : 0; i < poolSize; i++) Available.Add(CreateComponent());
    }

    public virtual T CreateComponent() => template.Copy(Vector3.Zero, parent).Get<T>()!;

    /// <summary>Lends one. It is as it was left: whoever borrows it makes it ready.</summary>
    public virtual T GetNextAvailable()
    {
        Initialize();
        var next = Available.Count > 0 ? Available[0] : CreateComponent();
        Available.Remove(next);
        InUse.Add(next);
        return next;
    }

    /// <summary>Takes one back. What isn't lent stays where it is, or two would borrow it at once.</summary>
    public virtual void Retire(T item)
    {
        if (!InUse.Remove(item)) return;
        Available.Add(item);
        OnRetiredEvent.Raise(item);
    }
}
