using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;

namespace Game.UserScenes;

/// <summary>
/// The content network: catalogues, and packs as zip files. They come over HTTP, such as from a gallery's server, or from a folder of the content,
/// as their address says. What a catalogue lists without a file came with the game.
/// </summary>
public sealed class HttpContentNetwork : IContentNetwork
{
    private const int LargestFile = 4 << 20; // of those that are no packs
    private const int LargestPack = 128 << 20;
    private const int HashLength = 64;
    private const string InstalledPack = "{label}:Pack";

    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(20);
    private static readonly HttpClient Web = new(new SocketsHttpHandler { AllowAutoRedirect = false, ConnectTimeout = LongestSilence }) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly ConcurrentDictionary<string, (string Address, PackEntry Entry)> packs = [];

    public Load<byte[]> Fetch(string address) => Loads.Follow(Task.Run(() => FetchWhole(address)), isLong: IsWeb(address));

    public Load LoadCatalogue(string address) => Loads.Follow(Task.Run(async () =>
    {
        Read(await FetchWhole(address), address);
        return address;
    }), isLong: IsWeb(address));

    public Load<long> FindDownloadSize(string key) => Loads.From(packs.TryGetValue(key, out var pack) && !IsHere(key, pack.Entry) ? pack.Entry.size : 0);

    public Load Download(string key, CancellationToken cancellation)
    {
        if (!packs.TryGetValue(key, out var pack) || IsHere(key, pack.Entry))
        {
            Log.Info($"ContentNetwork: {key} is here already");
            return Loads.From(key);
        }
        var arrived = 0L;
        var opened = new TaskCompletionSource<string>();
        var unpacked = Loads.Follow(Task.Run(() => FetchPack(pack.Address, pack.Entry, count => arrived += count, cancellation), CancellationToken.None), isLong: true);
        unpacked.Completed += _ =>
        {
            if (unpacked.Result is { } folder) Open(key, pack.Entry, folder, opened);
            else Refuse(key, unpacked.Failure!, opened);
        };
        return Loads.Follow(opened.Task, () => Math.Min(1, (float)arrived / pack.Entry.size), cancellation, isLong: true);
    }

    public void ClearCache(string key)
    {
        var installed = Settings.GetText(KeyOf(key));
        if (installed.Length == 0) return;
        Packs.Drop(installed);
        Settings.Delete(KeyOf(key));
    }

    private static string KeyOf(string label) => InstalledPack.Replace("{label}", label, StringComparison.Ordinal);

    private static bool IsWeb(string address) => address.StartsWith("http://", StringComparison.Ordinal) || address.StartsWith("https://", StringComparison.Ordinal);

    private static bool IsOwn(string address) => address.StartsWith(AddressablesRuntimeData.RemoteURL + "/", StringComparison.Ordinal);

    private static bool IsHere(string label, PackEntry pack) => Settings.GetText(KeyOf(label)) == pack.hash && Packs.Has(pack.hash);

    /// <summary>A list names what came with the game; a map has a pack for each label.</summary>
    private void Read(byte[] catalogue, string address)
    {
        using var text = JsonDocument.Parse(catalogue, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        if (text.RootElement.ValueKind != JsonValueKind.Object) return;
        var folder = address[..(address.LastIndexOf('/') + 1)];
        foreach (var (label, pack) in text.RootElement.Deserialize<Dictionary<string, PackEntry>>()!)
        {
            if (pack is not { size: > 0 and <= LargestPack, hash.Length: HashLength } || !pack.hash.All(char.IsAsciiHexDigitLower) || !DataFolder.IsFileName(pack.file ?? ""))
                throw new InvalidDataException($"{address}: {label} is no pack that could be fetched");
            packs[label] = (folder + pack.file, pack);
        }
    }

    private static async Task<byte[]> FetchWhole(string address)
    {
        using var file = new MemoryStream();
        await Copy(address, file, LargestFile, static _ => { }, CancellationToken.None);
        return file.ToArray();
    }

    /// <summary>Answers the folder in which it lies now. Its file never gets a name of its own, so nothing of it can stay behind.</summary>
    private static async Task<string> FetchPack(string address, PackEntry pack, Action<int> hasArrived, CancellationToken cancellation)
    {
        using var zip = new MemoryStream();
        await Copy(address, zip, pack.size, hasArrived, cancellation);
        if (zip.Length < pack.size) throw new InvalidDataException($"{address} breaks off after {zip.Length} of {pack.size} bytes");
        zip.Position = 0;
        if (Convert.ToHexStringLower(await SHA256.HashDataAsync(zip, cancellation)) != pack.hash) throw new InvalidDataException($"{address} is damaged");
        zip.Position = 0;
        return Packs.Unpack(zip, pack.hash, cancellation);
    }

    private static async Task Copy(string address, Stream to, long largest, Action<int> hasArrived, CancellationToken cancellation)
    {
        // Addresses come from content too. A child's game talks to nobody but its own network.
        if (IsWeb(address) && !IsOwn(address)) throw new IOException($"{address} is no part of the content network");
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        patience.CancelAfter(LongestSilence);
        using var answer = IsWeb(address) ? await Web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, patience.Token) : null;
        await using var from = answer is null ? Assets.OpenFile(address) : await answer.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(patience.Token);
        var buffer = new byte[1 << 16];
        for (int count; (count = await from.ReadAsync(buffer, patience.Token)) > 0; to.Write(buffer, 0, count))
        {
            patience.CancelAfter(LongestSilence);
            if (to.Length + count > largest) throw new InvalidDataException($"{address} is larger than {largest} bytes");
            hasArrived(count);
        }
    }

    private static void Refuse(string label, Exception failure, TaskCompletionSource<string> opened)
    {
        if (failure is not OperationCanceledException) Log.Warning($"ContentNetwork: {label} can't be had: {failure.Message}");
        opened.SetException(failure);
    }

    /// <summary>An older version of the pack makes room for it.</summary>
    private void Open(string label, PackEntry pack, string folder, TaskCompletionSource<string> opened)
    {
        var load = Assets.AddPack(folder);
        load.Completed += _ =>
        {
            if (load.HasFailed)
            {
                Refuse(label, load.Failure!, opened);
                return;
            }
            if (Settings.GetText(KeyOf(label)) != pack.hash) ClearCache(label);
            Settings.SetText(KeyOf(label), pack.hash);
            opened.SetResult(label);
        };
    }
}
