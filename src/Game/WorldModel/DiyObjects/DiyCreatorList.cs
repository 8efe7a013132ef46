using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Creates player-made objects by kind and name, using the <see cref="IDiyObjectCreator"/> for their kind.</summary>
public static class DiyCreatorList
{
    private static readonly Dictionary<DiyObjectType, IDiyObjectCreator> creatorsMap = [];

    /// <summary>Adds a creator. It replaces the previous one for the same kind.</summary>
    public static void Add(IDiyObjectCreator creator) => creatorsMap[creator.DiyObjectType] = creator;

    public static void Remove(IDiyObjectCreator creator) => creatorsMap.Remove(creator.DiyObjectType);

    /// <summary>Whether there is a creator for this kind. If so, all existing objects of the kind have been registered.</summary>
    public static bool HasCreator(DiyObjectType type) => creatorsMap.ContainsKey(type);

    /// <summary>Returns the template that all objects of a kind are based on, null if there is none.</summary>
    public static SceneObject? FindTemplate(DiyObjectType type) => creatorsMap.GetValueOrDefault(type)?.Template;

    public static void OnDeleted(DiyObjectType type, string name) => creatorsMap.GetValueOrDefault(type)?.OnDeleted(name);

    /// <summary>Creates an object, or returns null if it can't be built.</summary>
    public static SceneObject? Create(DiyObjectType type, string name)
    {
        if (DIYObjectLibrary.Instance is not { } library) return null;
        if (type == DiyObjectType.PresetCharacter) return library.GetPresetCharacter(name)?.Copy();
        if (library.IsPremadeObject(name)) return library.GetPremadeObject(name)?.Copy();
        return creatorsMap.GetValueOrDefault(type)?.Create(library.GetObjectFiles(type, name), name);
    }
}
