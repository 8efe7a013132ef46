using MessagePack;
using MessagePack.Formatters;

namespace Game.WorldModel.Formats;

/// <summary>Lets the MessagePack library write and read one type of the save files.</summary>
internal sealed class SaveFormatter<T>(SaveFields.Visitor<T?> visit) : IMessagePackFormatter<T?>
{
    public void Serialize(ref MessagePackWriter writer, T? value, MessagePackSerializerOptions options) => SaveFields.Write(ref writer, value, visit);

    public T? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) => SaveFields.Read(ref reader, visit);
}
