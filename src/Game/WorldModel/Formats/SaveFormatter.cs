using MessagePack;
using MessagePack.Formatters;

namespace Game.WorldModel.Formats;

/// <summary>Writes and reads one type of the save files for the MessagePack library.</summary>
internal sealed class SaveFormatter<T>(SaveFields.Visitor<T?> visit) : IMessagePackFormatter<T?>
{
    public void Serialize(ref MessagePackWriter writer, T? value, MessagePackSerializerOptions options) =>
        SaveFields.Write(ref writer, value, visit);

    public T? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) => SaveFields.Read(ref reader, visit);
}
