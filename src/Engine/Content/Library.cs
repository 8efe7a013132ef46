using System.Numerics;
using Engine.Objects;

namespace Engine.Content;

/// <summary>What has been made from a catalogue so far: one object a key.</summary>
internal sealed class Library(Catalogue catalogue)
{
    public static Library Empty { get; } = new(Catalogue.Open([]));

    public Catalogue Catalogue { get; private set; } = catalogue;

    public Load<ContentFolder> AddPack(string path) => Loads.Start(() =>
    {
        var folder = new ContentFolder(path);
        Catalogue = Catalogue.With(folder);
        return folder;
    });

    public object Get(Type type, string key) => throw new KeyNotFoundException($"There is no {type.Name} \"{key}\"");

    public bool Has(Type type, string key) => false;

    public IReadOnlyList<string> Keys(Type type) => [];

    public Load<SceneObject> Instantiate(string key, Vector3? position, SceneObject? parent) =>
        Loads.Start(() => (SceneObject)Get(typeof(SceneObject), key));

    public void Release(string templateKey) { }
}
