using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel.Saving;

/// <summary>Finds objects by their saved id while a scene is restored. If an id occurs twice, the first object keeps it.</summary>
public sealed class RefDictionary
{
    private readonly Dictionary<string, Serialized> refs = [];

    public int Count => refs.Count;

    public bool Register(string id, Serialized component) => refs.TryAdd(id, component);

    public bool Deregister(string id) => refs.Remove(id);

    public Serialized? Get(string id) => refs.GetValueOrDefault(id).Alive();

    public SceneObject? GetGameObject(string id) => Get(id)?.Object;

    public T? GetComponent<T>(string id) where T : class => Get(id)?.Get<T>();

    /// <summary>Returns the snappable of the object with this base name that was registered last.</summary>
    public Snappable? GetComponentNew(string name) =>
        refs.Values.LastOrDefault(component => !component.IsDestroyed && component.Get<Base>()?.GetName() == name)?.Get<Snappable>();
}
