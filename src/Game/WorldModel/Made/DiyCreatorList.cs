using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Makes things by kind and name, whoever knows how to build them.</summary>
public static class DiyCreatorList
{
    private static readonly Dictionary<DiyObjectType, IDiyObjectCreator> creatorsMap = [];

    /// <summary>One creator a kind: a new one takes the place of the old.</summary>
    public static void Add(IDiyObjectCreator creator) => creatorsMap[creator.DiyObjectType] = creator;

    public static void Remove(IDiyObjectCreator creator) => creatorsMap.Remove(creator.DiyObjectType);

    /// <summary>Whether somebody can make things of this kind, and so knows all of them.</summary>
    public static bool Knows(DiyObjectType type) => creatorsMap.ContainsKey(type);

    /// <summary>What all things of a kind have in common, if they have a template.</summary>
    public static SceneObject? FindTemplate(DiyObjectType type) => creatorsMap.GetValueOrDefault(type)?.Template;

    public static void Forget(DiyObjectType type, string name) => creatorsMap.GetValueOrDefault(type)?.Forget(name);

    /// <summary>A new thing, or nothing if nobody can make it.</summary>
    public static SceneObject? Create(DiyObjectType type, string name)
    {
        if (DIYObjectLibrary.Instance is not { } library) return null;
        if (library.IsPremadeObject(name)) return library.GetPremadeObject(name)?.Copy();
        if (type == DiyObjectType.PresetCharacter) return library.GetPresetCharacter(name)?.Copy();
        return creatorsMap.GetValueOrDefault(type)?.Create(library.GetObjectFiles(type, name), name);
    }
}
