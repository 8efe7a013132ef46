using System.Text.Json;

namespace Engine.Content;

/// <summary>Reads JSON with comments, and keeps the line of every value.</summary>
public ref struct NodeReader
{
    private static readonly JsonReaderOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, MaxDepth = 100 };

    private readonly string file;
    private readonly ReadOnlySpan<byte> text;
    private readonly Action<Origin, string> report;
    private Utf8JsonReader reader;
    private int line = 1;
    private int countedUpTo; // the position up to which lines have been counted

    private NodeReader(string file, ReadOnlySpan<byte> text, Action<Origin, string> report)
    {
        if (text.StartsWith("\uFEFF"u8)) text = text[3..];
        this.file = file;
        this.text = text;
        this.report = report;
        reader = new Utf8JsonReader(text, Options);
    }

    private Origin CurrentOrigin
    {
        get
        {
            var position = (int)reader.TokenStartIndex;
            line += text[countedUpTo..position].Count((byte)'\n');
            countedUpTo = position;
            return new Origin(file, line);
        }
    }

    /// <summary>Reads a whole file.</summary>
    /// <param name="file">The name for messages.</param>
    /// <param name="report">Receives errors after which reading can go on, such as a repeated key.</param>
    /// <exception cref="ContentException">The text is no valid JSON.</exception>
    public static Node Read(string file, ReadOnlySpan<byte> text, Action<Origin, string> report)
    {
        var reader = new NodeReader(file, text, report);
        try
        {
            reader.reader.Read();
            var node = reader.ReadValue();
            reader.reader.Read(); // throws if anything follows
            return node;
        }
        catch (JsonException fault) { throw reader.Explain(fault); }
    }

    /// <summary>Reads a file of independent entries. An error in the syntax is reported, and all entries before it are returned.</summary>
    public static MapNode ReadEntries(string file, ReadOnlySpan<byte> text, Action<Origin, string> report)
    {
        var reader = new NodeReader(file, text, report);
        var entries = new OrderedDictionary<string, Node>();
        try
        {
            reader.reader.Read();
            if (reader.reader.TokenType != JsonTokenType.StartObject) report(reader.CurrentOrigin, "This file must hold a map: { }");
            else reader.ReadMapInto(entries);
            reader.reader.Read();
        }
        catch (JsonException fault)
        {
            var explained = reader.Explain(fault);
            report(explained.Origin, explained.Problem);
        }
        return new MapNode(new Origin(file, 1), entries);
    }

    private Node ReadValue()
    {
        var here = CurrentOrigin;
        return reader.TokenType switch
        {
            JsonTokenType.StartObject => ReadMap(here),
            JsonTokenType.StartArray => ReadList(here),
            JsonTokenType.String => new ValueNode(here, ReadText()),
            JsonTokenType.Number => new ValueNode(here, reader.GetDouble()),
            JsonTokenType.True => new ValueNode(here, true),
            JsonTokenType.False => new ValueNode(here, false),
            _ => new ValueNode(here, null),
        };
    }

    private MapNode ReadMap(Origin here)
    {
        var entries = new OrderedDictionary<string, Node>();
        ReadMapInto(entries);
        return new MapNode(here, entries);
    }

    private void ReadMapInto(OrderedDictionary<string, Node> entries)
    {
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var (here, key) = (CurrentOrigin, ReadText());
            reader.Read();
            if (!entries.TryAdd(key, ReadValue())) report(here, $"\"{key}\" was already written above; this one is left out");
        }
    }

    private ListNode ReadList(Origin here)
    {
        var items = new List<Node>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(ReadValue());
        return new ListNode(here, items);
    }

    private string ReadText()
    {
        try { return reader.GetString()!; }
        catch (InvalidOperationException)
        {
            throw new JsonException("This text holds bytes that are no letters", null, CurrentOrigin.Line - 1, null);
        }
    }

    private readonly ContentException Explain(JsonException fault)
    {
        var message = fault.Message.AsSpan();
        var end = message.IndexOf(" LineNumber:");
        return new ContentException(new Origin(file, (int)(fault.LineNumber ?? 0) + 1), (end > 0 ? message[..end] : message).ToString());
    }
}
