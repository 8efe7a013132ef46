using System.Buffers;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Backend;

/// <summary>Stores all uploads in one SQLite file. Several processes may use it at once.</summary>
public sealed class Store
{
    private const string PageQuery = """
        select id, name, sub_type, thumbnail, downloads, (select count(*) from likes where likes.id = items.id), number from items
        where kind = $0 and ($1 = '' or type = $1) and ($2 = '' or sub_type = $2) order by number desc limit $3 offset $4
        """;

    private const int CorruptFileError = 11;
    private const int NotADatabaseError = 26;
    private const int IdLength = 16; // bytes

    private readonly string connectionString;

    /// <param name="folder">Contains the file; created if missing.</param>
    public Store(string folder)
    {
        Directory.CreateDirectory(folder);
        connectionString = new SqliteConnectionStringBuilder { DataSource = FileIn(folder) }.ToString();
        try
        {
            CreateMissingTables();
            Identity = (string)Find("select id from gallery order by rowid limit 1")!;
        }
        catch (SqliteException)
        {
            SqliteConnection.ClearAllPools(); // pooled connections must not go on with a damaged file that the caller may now move away
            throw;
        }
    }

    internal enum Kind { Thing, Scene } // the database contains these names

    /// <summary>A random id that distinguishes this gallery from all others.</summary>
    internal string Identity { get; }

    public static string FileIn(string folder) => Path.Combine(folder, "gallery.db");

    /// <summary>Deletes the gallery in a folder. No server may have it open.</summary>
    public static void Delete(string folder)
    {
        SqliteConnection.ClearAllPools(); // open connections would keep the deleted file alive, and its disk space occupied
        foreach (var part in (string[])["", "-wal", "-shm"]) File.Delete(FileIn(folder) + part);
    }

    /// <summary>Whether opening the gallery failed because its file is damaged, so that trying again is no use.</summary>
    public static bool IsDamagedFile(Exception? failure) =>
        failure is SqliteException { SqliteErrorCode: CorruptFileError or NotADatabaseError };

    /// <summary>Stores an upload and returns its id. Replaces an earlier upload of the same owner with the same id or key.</summary>
    /// <param name="idOrKey">
    /// The id of the earlier version, or the idempotency key of a new upload; empty if an older game sends neither.
    /// </param>
    internal string Save(Upload upload, string idOrKey)
    {
        using var database = Open();
        var isUpdate = idOrKey != "" && Run(
            database, "update items set name = $3, thumbnail = $4, body = $5, screenshots = $6 where id = $0 and owner = $1 and kind = $2",
            idOrKey, upload.Owner, $"{upload.Kind}", upload.Name, upload.Thumbnail, upload.Body, upload.Screenshots) == 1;
        if (isUpdate) return idOrKey;
        var id = idOrKey == "" ? MakeId() : MakeId(upload, idOrKey);
        Run(database, """
            insert into items (id, owner, kind, type, sub_type, name, thumbnail, body, screenshots)
            values ($0, $1, $2, $3, $4, $5, $6, $7, $8)
            on conflict (id) do update
            set name = excluded.name, thumbnail = excluded.thumbnail, body = excluded.body, screenshots = excluded.screenshots
            """, id, upload.Owner, $"{upload.Kind}", upload.Type, upload.SubType, upload.Name, upload.Thumbnail, upload.Body,
            upload.Screenshots);
        return id;
    }

    /// <summary>
    /// Returns a page of uploads, the newest first. Call <see cref="Card.ReturnThumbnail"/> on each: the thumbnails are in pooled memory.
    /// </summary>
    /// <param name="type">Lists only objects of this type; empty for all.</param>
    internal List<Card> List(Kind kind, string type, string subType, int count, int offset)
    {
        using var database = Open();
        using var query = CreateCommand(database, PageQuery, $"{kind}", type, subType, count, offset);
        using var reader = query.ExecuteReader();
        var found = new List<Card>();
        while (reader.Read())
        {
            found.Add(new Card(
                reader.GetString(0), reader.GetString(1), reader.GetString(2), ReadPooled(reader, 3),
                reader.GetInt64(4), reader.GetInt64(5)));
        }
        return found;
    }

    /// <summary>Returns the stored upload as JSON, or null if there is none.</summary>
    internal byte[]? FindBody(Kind kind, string id) => Find("select body from items where kind = $0 and id = $1", $"{kind}", id) as byte[];

    internal byte[]? FindScreenshots(string id) =>
        Find("select screenshots from items where kind = $0 and id = $1", $"{Kind.Scene}", id) as byte[];

    /// <summary>Adds or removes a player's like. Each player can like a scene once.</summary>
    internal void SetLike(string id, string owner, bool isLiked)
    {
        using var database = Open();
        if (isLiked)
            Run(database, "insert or ignore into likes select id, $1 from items where id = $0 and kind = $2", id, owner, $"{Kind.Scene}");
        else Run(database, "delete from likes where id = $0 and owner = $1", id, owner);
    }

    internal void CountDownload(string id)
    {
        using var database = Open();
        Run(database, "update items set downloads = downloads + 1 where id = $0 and kind = $1", id, $"{Kind.Scene}");
    }

    /// <summary>
    /// Returns those of the ids that this gallery has never stored. Games know such ids after an older backup was restored.
    /// Removed uploads don't count as missing.
    /// </summary>
    internal IEnumerable<string> FindMissing(IEnumerable<string> ids) => ids.Where(id =>
        id.Length == IdLength * 2 && id.All(char.IsAsciiHexDigitLower)
            && Find("select 1 from items where id = $0 union all select 1 from thrown_out where id = $0", id) is null);

    /// <summary>Returns all uploads, the newest first.</summary>
    public IReadOnlyList<(string Id, string Type, string Name)> ListAll()
    {
        using var database = Open();
        using var query = CreateCommand(database, "select id, type, name from items order by number desc");
        using var reader = query.ExecuteReader();
        var all = new List<(string, string, string)>();
        while (reader.Read()) all.Add((reader.GetString(0), reader.GetString(1), reader.GetString(2)));
        return all;
    }

    /// <summary>Returns the small picture of an upload; empty if there is none.</summary>
    internal byte[] FindThumbnail(string id) => Find("select thumbnail from items where id = $0", id) as byte[] ?? [];

    /// <summary>Removes an upload permanently. Returns false if there is none with this id.</summary>
    public bool Remove(string id)
    {
        using var database = Open();
        Run(database, "delete from likes where id = $0", id);
        Run(database, "insert or ignore into thrown_out select id from items where id = $0", id);
        var isRemoved = Run(database, "delete from items where id = $0", id) == 1;
        Run(database, "pragma wal_checkpoint(truncate)"); // the write-ahead log still contains the removed data
        return isRemoved;
    }

    private static string MakeId() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(IdLength));

    /// <summary>Derives an id from owner and idempotency key: the same for a repeated upload, and never that of another owner.</summary>
    private static string MakeId(Upload upload, string idempotencyKey)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes($"{upload.Owner} {upload.Kind} {idempotencyKey}"));
        return Convert.ToHexStringLower(hash.AsSpan(0, IdLength));
    }

    /// <summary>
    /// Reads a column into pooled memory. New arrays for hundreds of pages a second would overload the garbage collector.
    /// </summary>
    private static ArraySegment<byte> ReadPooled(SqliteDataReader row, int column)
    {
        using var blob = row.GetStream(column);
        var memory = new ArraySegment<byte>(ArrayPool<byte>.Shared.Rent((int)blob.Length), 0, (int)blob.Length);
        blob.ReadExactly(memory);
        return memory;
    }

    private object? Find(string text, params object[] values)
    {
        using var database = Open();
        using var query = CreateCommand(database, text, values);
        return query.ExecuteScalar();
    }

    private void CreateMissingTables()
    {
        using var database = Open();
        Run(database, "pragma journal_mode = wal");
        Run(database, """
            create table if not exists items (
                number integer primary key autoincrement, id text unique not null, owner text not null, kind text not null,
                type text not null, sub_type text not null,
                name text not null, thumbnail blob not null, body blob not null, screenshots blob not null,
                downloads integer not null default 0);
            drop index if exists listing; -- from older versions
            -- The index contains the downloads, because reading them from the table means skipping all pictures of the row.
            create index if not exists newest on items (kind, number, downloads);
            create table if not exists likes (id text not null, owner text not null, primary key (id, owner)) without rowid;
            create table if not exists thrown_out (id text primary key) without rowid;
            create table if not exists gallery (id text not null);
            """);
        Run(database, "insert into gallery select $0 where not exists (select 1 from gallery)", MakeId());
    }

    private SqliteConnection Open()
    {
        var database = new SqliteConnection(connectionString);
        database.Open();
        Run(database, "pragma secure_delete = on"); // otherwise replaced and removed photos would stay in the file, and in all copies of it
        return database;
    }

    private static int Run(SqliteConnection database, string text, params object[] values)
    {
        using var command = CreateCommand(database, text, values);
        return command.ExecuteNonQuery();
    }

    private static SqliteCommand CreateCommand(SqliteConnection database, string text, params object[] values)
    {
        var command = database.CreateCommand();
        command.CommandText = text;
        for (var i = 0; i < values.Length; i++) command.Parameters.AddWithValue($"${i}", values[i]);
        return command;
    }

    internal sealed record Card(string Id, string Name, string SubType, ArraySegment<byte> Thumbnail, long Downloads, long Likes)
    {
        public void ReturnThumbnail() => ArrayPool<byte>.Shared.Return(Thumbnail.Array!);
    }

    /// <param name="Thumbnail">A small picture for gallery pages.</param>
    /// <param name="Body">The JSON that a game receives when it downloads the object or scene.</param>
    /// <param name="Screenshots">For scenes: a JSON list of pictures as base64.</param>
    internal sealed record Upload(
        Kind Kind, string Owner, string Type, string SubType, string Name, byte[] Thumbnail, byte[] Body, byte[] Screenshots);
}
