using System.Numerics;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

namespace Game.WorldModel.Formats;

/// <summary>The save files' form: which types have formatters of their own. All others are written as the library does it.</summary>
public static class SaveFormat
{
    public static readonly MessagePackSerializerOptions Options = MessagePackSerializerOptions.Standard
        .WithSecurity(MessagePackSecurity.UntrustedData)
        .WithResolver(CompositeResolver.Create(
        [
            Record<GameData>(), Record<BaseData>(), Record<RefData>(), Record<SnapPointData>(),
            Record<ContainerData>(), Record<RandomItemContainerData>(), Record<DoorData>(), Record<GeneratorData>(),
            Record<DIYObjectData>(), Record<DiyBgSaveData>(), Record<CharacterData>(), Record<UnlockedCollectionItemsSaveData>(),
            new SaveFormatter<List<BaseData>>(static (ref fields, ref list) => fields.Next(ref list)),
            new SaveFormatter<HashSet<BaseData>>(static (ref fields, ref set) => fields.Next(ref set)),
            new SaveFormatter<HashSet<string>>(static (ref fields, ref set) => fields.Next(ref set)),
            new SaveFormatter<Dictionary<string, SnapPointData>>(static (ref fields, ref map) => fields.Next(ref map)),
            new SaveFormatter<Dictionary<string, string>>(static (ref fields, ref map) => fields.Next(ref map)),
            new SaveFormatter<Dictionary<string, float>>(static (ref fields, ref map) => fields.Next(ref map)),
            new SaveFormatter<Dictionary<string, Vector3>>(static (ref fields, ref map) => fields.Next(ref map)),
            new SaveFormatter<Dictionary<string, Vector4>>(static (ref fields, ref map) => fields.Next(ref map)),
        ], [StandardResolver.Instance]));

    private static IMessagePackFormatter Record<T>() where T : class, ISaveRecord<T>, new() =>
        new SaveFormatter<T>(static (ref fields, ref record) => fields.Next(ref record));
}
