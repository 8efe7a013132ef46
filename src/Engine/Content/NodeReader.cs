/*
 * Turns UTF-8 JSON into a tree of nodes in one forward pass of a Utf8JsonReader. Read and
 * ReadEntries each step onto the first token, and ReadValue then recurses through ReadMap and
 * ReadList. All of them share the position of the JSON reader: a value is entered on its first
 * token and left on its last. Syntax errors travel as JsonException up to Read or ReadEntries,
 * where Explain gives them a line.
 */
using System.Text.Json;

namespace Engine.Content;

/// <summary>Reads JSON with comments, and keeps the line of every value.</summary>
public ref struct NodeReader
{
    /// <summary>
    /// Deeper nesting raises a JsonException, which also bounds the recursion of ReadValue.
    /// </summary>
    private static readonly JsonReaderOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, MaxDepth = 100 };

    private readonly string file;
    private readonly ReadOnlySpan<byte> text;
    private readonly Action<Origin, string> report;
    /// <summary>
    /// Can't be readonly: Read would then work on a copy, and the position would never advance.
    /// </summary>
    private Utf8JsonReader json;
    private int line = 1;
    private int countedUpTo; // the position up to which lines have been counted

    private NodeReader(string file, ReadOnlySpan<byte> text, Action<Origin, string> report)
    {
        // Utf8JsonReader rejects a byte order mark, which takes three bytes in UTF-8.
        if (text.StartsWith("\uFEFF"u8)) text = text[3..];
        this.file = file;
        this.text = text;
        this.report = report;
        json = new Utf8JsonReader(text, Options);
    }

    private Origin CurrentOrigin
    {
        get
        {
            var position = (int)json.TokenStartIndex;
            // Counts only the newlines since the previous call, so origins have to be requested in
            // file order. For a brace, a newline and a key, the key's slice holds one newline, and
            // the line goes from 1 to 2.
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
            reader.json.Read();
            var node = reader.ReadValue();
            reader.json.Read(); // throws if anything follows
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
            reader.json.Read();
            if (reader.json.TokenType != JsonTokenType.StartObject) report(reader.CurrentOrigin, "This file must hold a map: { }");
            else reader.ReadMapInto(entries);
            reader.json.Read();
        }
        catch (JsonException fault)
        {
            // An entry is added only when its value is complete, so an error inside the third
            // entry leaves the first two.
            var error = reader.Explain(fault);
            report(error.Origin, error.Problem);
        }
        return new MapNode(new Origin(file, 1), entries);
    }

    private Node ReadValue()
    {
        var origin = CurrentOrigin;
        return json.TokenType switch
        {
            JsonTokenType.StartObject => ReadMap(origin),
            JsonTokenType.StartArray => ReadList(origin),
            JsonTokenType.String => new ValueNode(origin, ReadText()),
            JsonTokenType.Number => new ValueNode(origin, json.GetDouble()),
            JsonTokenType.True => new ValueNode(origin, true),
            JsonTokenType.False => new ValueNode(origin, false),
            _ => new ValueNode(origin, null),
        };
    }

    private MapNode ReadMap(Origin origin)
    {
        var entries = new OrderedDictionary<string, Node>();
        ReadMapInto(entries);
        return new MapNode(origin, entries);
    }

    private void ReadMapInto(OrderedDictionary<string, Node> entries)
    {
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            // Taken before the value moves the reader on, so that a repeated key is reported at
            // its own line.
            var origin = CurrentOrigin;
            var key = ReadText();
            json.Read();
            // The value is read even if the key is a repeated one, which moves the reader past it;
            // the first value stays.
            if (!entries.TryAdd(key, ReadValue())) report(origin, $"\"{key}\" was already written above; this one is left out");
        }
    }

    private ListNode ReadList(Origin origin)
    {
        var items = new List<Node>();
        while (json.Read() && json.TokenType != JsonTokenType.EndArray) items.Add(ReadValue());
        return new ListNode(origin, items);
    }

    private string ReadText()
    {
        try { return json.GetString()!; }
        catch (InvalidOperationException)
        {
            throw new JsonException("This text isn't valid UTF-8", null, CurrentOrigin.Line - 1, null);
        }
    }

    private readonly ContentException Explain(JsonException fault)
    {
        var message = fault.Message.AsSpan();
        // Messages of the JSON reader end with their own position, counted from 0, which is cut
        // off here. The message from ReadText has no such ending and stays whole.
        var end = message.IndexOf(" LineNumber:");
        return new ContentException(new Origin(file, (int)(fault.LineNumber ?? 0) + 1), (end > 0 ? message[..end] : message).ToString());
    }
}
