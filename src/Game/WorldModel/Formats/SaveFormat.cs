using System.Numerics;
using Engine.Drawing;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

namespace Game.WorldModel.Formats;

/// <summary>The format of save files: the MessagePack options, with our own formatters for all types that are listed here.</summary>
public static class SaveFormat
{
    private const byte NoFields = MessagePackCode.MinFixArray;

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
            new SaveFormatter<Dictionary<string, Color>>(static (ref fields, ref map) => fields.Next(ref map)),
        ], [StandardResolver.Instance]));

    public static byte[] ToBytes<T>(T? record) where T : class, ISaveRecord<T>, new() => MessagePackSerializer.Serialize(record, Options);

    /// <summary>
    /// Returns the record in a file, null if the file is empty.
    /// Throws if it is damaged, since half a room would be saved as if it were the whole.
    /// </summary>
    public static T? FromBytes<T>(byte[] bytes) where T : class, ISaveRecord<T>, new()
    {
        if (bytes.Length == 0) return null;
        var record = MessagePackSerializer.Deserialize<T?>(bytes, Options, out var read);
        // A single wrong bit can make an array seem shorter than it is, or even empty.
        if (read < bytes.Length) throw new MessagePackSerializationException($"{bytes.Length - read} bytes follow the end of the record");
        if (bytes is [NoFields]) throw new MessagePackSerializationException("The record has no fields");
        return record;
    }

    private static IMessagePackFormatter Record<T>() where T : class, ISaveRecord<T>, new() =>
        new SaveFormatter<T>(static (ref fields, ref record) => fields.Next(ref record));
}
