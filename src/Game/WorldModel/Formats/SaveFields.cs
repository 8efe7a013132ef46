using System.Numerics;
using Engine.Drawing;
using MessagePack;

namespace Game.WorldModel.Formats;

/// <summary>
/// Writes or reads a save file value by value. Missing values are read as null or 0 and unknown ones are skipped.
/// Lengths and nesting are never trusted, since files also come from other versions, from other players and from failing disks.
/// </summary>
public ref struct SaveFields
{
    /// <summary>How deep records may be nested. Real rooms are far below this limit, but a damaged file could overflow the stack.</summary>
    public const int MaxDepth = 500;

    /// <summary>The largest valid position, size or angle. A larger one, from a damaged file, could keep the game busy for ever.</summary>
    public const float MaxNumber = 100_000;

    private readonly bool isReading;
    private MessagePackReader reader;
    private MessagePackWriter writer;
    private int nesting;

    /// <summary>Number of values still to be read in the current array or map.</summary>
    private int remaining = 1;

    private SaveFields(MessagePackReader reader)
    {
        this.reader = reader;
        isReading = true;
    }

    private SaveFields(MessagePackWriter writer) => this.writer = writer;

    public readonly bool IsReading => isReading;

    /// <summary>Passes a value to the overload of <c>Next</c> for its type.</summary>
    public delegate void Visitor<T>(ref SaveFields fields, ref T value);

    public static void Write<T>(ref MessagePackWriter writer, T value, Visitor<T> visit)
    {
        var fields = new SaveFields(writer);
        visit(ref fields, ref value);
        writer = fields.writer;
    }

    public static T Read<T>(ref MessagePackReader reader, Visitor<T> visit)
    {
        var fields = new SaveFields(reader);
        T value = default!;
        visit(ref fields, ref value);
        reader = fields.reader;
        return value;
    }

    public void Next(ref bool flag)
    {
        if (!isReading) writer.Write(flag);
        else flag = TryTakeValue() && reader.ReadBoolean();
    }

    public void Next(ref int number)
    {
        if (!isReading) writer.Write(number);
        else number = TryTakeValue() ? reader.ReadInt32() : 0;
    }

    public void Next(ref uint number)
    {
        if (!isReading) writer.Write(number);
        else number = TryTakeValue() ? reader.ReadUInt32() : 0;
    }

    public void Next(ref float number)
    {
        if (!isReading) writer.Write(Sanitize(number));
        else number = TryTakeValue() ? Check(reader.ReadSingle()) : 0;
    }

    public void Next(ref string? text)
    {
        if (!isReading) writer.Write(text);
        else text = TryTakeValue() ? reader.ReadString() : null;
    }

    public void Next(ref Vector3 vector)
    {
        Span<float> numbers = [vector.X, vector.Y, vector.Z];
        VisitNumbers(numbers);
        vector = new Vector3(numbers);
    }

    public void Next(ref Color color)
    {
        Span<float> numbers = [color.R, color.G, color.B, color.A];
        VisitNumbers(numbers);
        color = new Color(numbers[0], numbers[1], numbers[2], numbers[3]);
    }

    public void Next<T>(ref T? record) where T : class, ISaveRecord<T>, new()
    {
        if (TryPassNull(ref record)) return;
        if (++nesting > MaxDepth)
            throw new MessagePackSerializationException($"Records are nested more than {MaxDepth} levels deep");
        var remainingOutside = BeginArray(isReading ? 0 : T.CountFields(record!));
        if (isReading) record = new T();
        T.Visit(record!, ref this);
        EndArray(remainingOutside);
        nesting--;
    }

    public void Next<T>(ref List<T>? list) where T : class, ISaveRecord<T>, new() =>
        VisitItems<List<T>, T>(ref list, static (ref fields, ref item) => fields.Next(ref item));

    public void Next<T>(ref HashSet<T>? set) where T : class, ISaveRecord<T>, new() =>
        VisitItems<HashSet<T>, T>(ref set, static (ref fields, ref item) => fields.Next(ref item));

    public void Next(ref HashSet<string>? set) =>
        VisitItems<HashSet<string>, string>(ref set, static (ref fields, ref item) => fields.Next(ref item));

    public void Next<T>(ref Dictionary<string, T>? map) where T : class, ISaveRecord<T>, new() =>
        VisitPairs(ref map, static (ref fields, ref value) => fields.Next(ref value));

    public void Next(ref Dictionary<string, string>? map) => VisitPairs(ref map, static (ref fields, ref value) => fields.Next(ref value));

    public void Next(ref Dictionary<string, float>? map) => VisitPairs(ref map, static (ref fields, ref value) => fields.Next(ref value));

    public void Next(ref Dictionary<string, Vector3>? map) => VisitPairs(ref map, static (ref fields, ref value) => fields.Next(ref value));

    public void Next(ref Dictionary<string, Color>? map) => VisitPairs(ref map, static (ref fields, ref value) => fields.Next(ref value));

    /// <summary>Replaces numbers that <see cref="Check"/> rejects. One misplaced toy must not make the room unreadable.</summary>
    private static float Sanitize(float number) => float.IsFinite(number) ? Math.Clamp(number, -MaxNumber, MaxNumber) : 0;

    private static float Check(float number)
    {
        if (!float.IsFinite(number)) return 0;
        return MathF.Abs(number) <= MaxNumber
            ? number
            : throw new MessagePackSerializationException($"The number {number} is outside the valid range of -{MaxNumber} to {MaxNumber}");
    }

    private void VisitNumbers(scoped Span<float> numbers)
    {
        if (isReading && !TryTakeValue())
        {
            numbers.Clear();
            return;
        }
        var remainingOutside = BeginArray(numbers.Length);
        foreach (ref var number in numbers) Next(ref number);
        EndArray(remainingOutside);
    }

    private void VisitItems<TItems, T>(ref TItems? items, Visitor<T?> visit) where TItems : class, ICollection<T>, new() where T : class
    {
        if (TryPassNull(ref items)) return;
        var remainingOutside = BeginArray(items?.Count ?? 0);
        if (isReading)
        {
            items = new TItems(); // grows with the items that are really there, since the announced count may be wrong
            while (remaining > 0)
            {
                T? item = null;
                visit(ref this, ref item);
                if (item is not null) items.Add(item);
            }
        }
        else
        {
            foreach (var item in items!)
            {
                var value = item;
                visit(ref this, ref value);
            }
        }
        EndArray(remainingOutside);
    }

    private void VisitPairs<T>(ref Dictionary<string, T>? map, Visitor<T?> visit)
    {
        if (TryPassNull(ref map)) return;
        var remainingOutside = BeginMap(map?.Count ?? 0);
        if (isReading)
        {
            map = [];
            while (remaining > 0)
            {
                string? key = null;
                T? value = default;
                Next(ref key);
                visit(ref this, ref value);
                if (key is not null && value is not null) map[key] = value;
            }
        }
        else
        {
            foreach (var (key, item) in map!)
            {
                var value = item;
                writer.Write(key);
                visit(ref this, ref value);
            }
        }
        EndArray(remainingOutside);
    }

    /// <summary>Returns whether the value is null or missing. If so, it has already been written or read.</summary>
    private bool TryPassNull<T>(ref T? value) where T : class
    {
        if (isReading)
        {
            value = null;
            return !TryTakeValue() || reader.TryReadNil();
        }
        if (value is null) writer.WriteNil();
        return value is null;
    }

    /// <summary>Counts one value as read. Returns false if the array has no more.</summary>
    private bool TryTakeValue()
    {
        if (remaining == 0) return false;
        remaining--;
        return true;
    }

    /// <summary>Begins an array. The result has to be passed to <see cref="EndArray"/> at the array's end.</summary>
    private int BeginArray(int count)
    {
        var remainingOutside = remaining;
        if (isReading) remaining = reader.ReadArrayHeader();
        else writer.WriteArrayHeader(count);
        return remainingOutside;
    }

    private int BeginMap(int count)
    {
        var remainingOutside = remaining;
        if (isReading) remaining = checked(2 * reader.ReadMapHeader());
        else writer.WriteMapHeader(count);
        return remainingOutside;
    }

    private void EndArray(int remainingOutside)
    {
        while (isReading && TryTakeValue()) reader.Skip();
        remaining = remainingOutside;
    }
}
