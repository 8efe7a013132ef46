using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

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
    private const string InstalledPacks = "InstalledPacks"; // label and hash of each; several labels may share one
    private const string KeptCatalogues = "Catalogues";

    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan LongestSilenceForNews = TimeSpan.FromSeconds(4); // of what the game can do without, or knows from last time
    private static readonly HttpClient Web = new(new SocketsHttpHandler { AllowAutoRedirect = false, ConnectTimeout = LongestSilence }) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly ConcurrentDictionary<string, (string Address, PackEntry Entry)> packs = [];
    private readonly ConcurrentDictionary<string, (int Size, string Hash)> lists = []; // for each label that came with the game, the catalogue that names it

    public Load<byte[]> Fetch(string address) => Loads.Follow(Task.Run(() => FetchWhole(address, LongestSilenceForNews)), isLong: IsWeb(address));

    public Load LoadCatalogue(string address) => Loads.Follow(Task.Run(async () =>
    {
        if (IsWeb(address)) await ReadNewest(address, CopyOf(address));
        else Read(await FetchWhole(address, LongestSilence), address);
        return address;
    }), isLong: IsWeb(address));

    public Load<long> FindDownloadSize(string key)
    {
        if (packs.TryGetValue(key, out var pack)) return Loads.From(Packs.Has(pack.Entry.hash) ? 0 : pack.Entry.size);
        return Loads.From(lists.TryGetValue(key, out var list) && Installed().GetValueOrDefault(key) != list.Hash ? list.Size : 0L);
    }

    public Load Download(string key, CancellationToken cancellation)
    {
        if (!packs.TryGetValue(key, out var pack) || Packs.Has(pack.Entry.hash))
        {
            Log.Info($"ContentNetwork: {key} is here already");
            if (pack.Entry is { } here) Remember(key, here.hash);
            else if (lists.TryGetValue(key, out var list)) Remember(key, list.Hash);
            return Loads.From(key);
        }
        var arrived = 0L;
        var opened = new TaskCompletionSource<string>();
        var unpacked = Loads.Follow(Task.Run(() => FetchPack(pack.Address, pack.Entry, count => arrived += count, cancellation), CancellationToken.None), isLong: true);
        unpacked.Completed += _ =>
        {
            if (unpacked.Result is { } folder) Open(key, pack.Entry.hash, folder, cancellation, opened);
            else Refuse(key, unpacked.Failure!, opened);
        };
        return Loads.Follow(opened.Task, () => Math.Min(1, (float)arrived / pack.Entry.size), cancellation, isLong: true);
    }

    public void ClearCache(string key) => Remember(key, null);

    /// <summary>Which pack stands for a label. One that no label needs any more goes.</summary>
    private static void Remember(string label, string? hash)
    {
        var installed = Installed();
        var before = installed.GetValueOrDefault(label);
        if (before == hash) return;
        if (hash is null) installed.Remove(label);
        else installed[label] = hash;
        Settings.SetText(InstalledPacks, JsonSerializer.Serialize(installed));
        if (IsPack(hash) || IsPack(before)) Settings.Flush(); // a kill shall not leave a pack that nobody knows
        if (before is not null && !installed.ContainsValue(before)) Packs.Drop(before);
    }

    /// <summary>Lists came with the game. All of them are asked for at once, and a slow disk would hold up the map for each.</summary>
    private static bool IsPack(string? hash) => hash is not null && Packs.Has(hash);

    /// <summary>If the setting is spoiled, each pack is remembered anew as soon as it is asked for.</summary>
    private static Dictionary<string, string> Installed() => SerDes.DeserializeRawData<Dictionary<string, string>>(Settings.GetText(InstalledPacks), SerDes.EncodingType.JSON) ?? [];

    private static bool IsWeb(string address) => address.StartsWith("http://", StringComparison.Ordinal) || address.StartsWith("https://", StringComparison.Ordinal);

    private static bool IsOwn(string address) => address.StartsWith(AddressablesRuntimeData.RemoteURL + "/", StringComparison.Ordinal);

    private static string CopyOf(string address)
    {
        var name = address[(address.LastIndexOf('/') + 1)..];
        return DataFolder.IsFileName(name) ? Path.Combine(DataFolder.Path, KeptCatalogues, name) : throw new InvalidDataException($"{address} can't be a catalogue");
    }

    /// <summary>When nobody answers, or somebody else does, the catalogue of last time still holds: what is on this device can be played without a network.</summary>
    private async Task ReadNewest(string address, string copy)
    {
        var isKnown = File.Exists(copy);
        try
        {
            var catalogue = await FetchWhole(address, isKnown ? LongestSilenceForNews : LongestSilence);
            Read(catalogue, address);
            Keep(catalogue, copy);
        }
        catch (Exception failure) when (isKnown)
        {
            Log.Info($"ContentNetwork: {address} is taken as it was last time: {failure.Message}");
            Read(await File.ReadAllBytesAsync(copy), address);
        }
    }

    private static void Keep(byte[] catalogue, string copy)
    {
        try
        {
            if (File.Exists(copy) && File.ReadAllBytes(copy).AsSpan().SequenceEqual(catalogue)) return;
            DataFile.MakeFolder(Path.GetDirectoryName(copy)!);
            SafeFile.Write(copy, catalogue);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { Log.Info($"ContentNetwork: {copy} is not kept: {failure.Message}"); }
    }

    /// <summary>A list names what came with the game, and is news whenever it changes; a map has a pack for each label.</summary>
    private void Read(byte[] catalogue, string address)
    {
        using var text = JsonDocument.Parse(catalogue, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        if (text.RootElement.ValueKind == JsonValueKind.Array)
        {
            var hash = Convert.ToHexStringLower(SHA256.HashData(catalogue));
            foreach (var label in text.RootElement.Deserialize<List<string>>()!) lists[label] = (catalogue.Length, hash);
            return;
        }
        var folder = address[..(address.LastIndexOf('/') + 1)];
        foreach (var (label, pack) in text.RootElement.Deserialize<Dictionary<string, PackEntry>>()!)
        {
            if (pack is not { size: > 0 and <= LargestPack, hash.Length: HashLength } || !pack.hash.All(char.IsAsciiHexDigitLower) || !DataFolder.IsFileName(pack.file ?? ""))
                throw new InvalidDataException($"{address}: {label} is no pack that could be fetched");
            packs[label] = (folder + pack.file, pack);
        }
    }

    private static async Task<byte[]> FetchWhole(string address, TimeSpan longestSilence)
    {
        using var file = new MemoryStream();
        await Copy(address, file, LargestFile, static _ => { }, longestSilence, CancellationToken.None);
        return file.ToArray();
    }

    /// <summary>Answers the folder in which it lies now. Its file never gets a name of its own, so nothing of it can stay behind.</summary>
    private static async Task<string> FetchPack(string address, PackEntry pack, Action<int> hasArrived, CancellationToken cancellation)
    {
        using var zip = new MemoryStream();
        await Copy(address, zip, pack.size, hasArrived, LongestSilence, cancellation);
        if (zip.Length < pack.size) throw new InvalidDataException($"{address} breaks off after {zip.Length} of {pack.size} bytes");
        zip.Position = 0;
        if (Convert.ToHexStringLower(await SHA256.HashDataAsync(zip, cancellation)) != pack.hash) throw new InvalidDataException($"{address} is damaged");
        zip.Position = 0;
        return Packs.Unpack(zip, pack.hash, cancellation);
    }

    private static async Task Copy(string address, Stream to, long largest, Action<int> hasArrived, TimeSpan longestSilence, CancellationToken cancellation)
    {
        // Addresses come from content too. A child's game talks to nobody but its own network.
        if (IsWeb(address) && !IsOwn(address)) throw new IOException($"{address} is no part of the content network");
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        patience.CancelAfter(longestSilence);
        try
        {
            using var answer = IsWeb(address) ? await Web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, patience.Token) : null;
            await using var from = answer is null ? Assets.OpenFile(address) : await answer.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(patience.Token);
            var buffer = new byte[1 << 16];
            for (int count; (count = await from.ReadAsync(buffer, patience.Token)) > 0; to.Write(buffer, 0, count))
            {
                patience.CancelAfter(longestSilence);
                if (to.Length + count > largest) throw new InvalidDataException($"{address} is larger than {largest} bytes");
                hasArrived(count);
            }
        }
        catch (OperationCanceledException) when (!cancellation.IsCancellationRequested) { throw new TimeoutException($"{address} is silent"); }
    }

    /// <summary>An older version that is here goes on serving, unless the player didn't want to wait.</summary>
    private static void Refuse(string label, Exception failure, TaskCompletionSource<string> opened)
    {
        var isUnwanted = failure is OperationCanceledException;
        if (!isUnwanted) Log.Warning($"ContentNetwork: {label} can't be had: {failure.Message}");
        if (!isUnwanted && Installed().TryGetValue(label, out var older) && Packs.Has(older)) opened.SetResult(label);
        else opened.SetException(failure);
    }

    /// <summary>From the next start on it takes the place of an older version.</summary>
    private static void Open(string label, string hash, string folder, CancellationToken cancellation, TaskCompletionSource<string> opened)
    {
        if (TryGiveUp(hash, cancellation, opened)) return;
        var load = Assets.AddPack(folder);
        load.Completed += _ =>
        {
            if (TryGiveUp(hash, cancellation, opened)) return;
            if (load.HasFailed)
            {
                DropUnlessInstalled(hash);
                Refuse(label, load.Failure!, opened);
                return;
            }
            Remember(label, hash);
            opened.SetResult(label);
        };
    }

    /// <summary>Whoever changes their mind at the last moment doesn't get it either.</summary>
    private static bool TryGiveUp(string hash, CancellationToken cancellation, TaskCompletionSource<string> opened)
    {
        if (!cancellation.IsCancellationRequested) return false;
        DropUnlessInstalled(hash);
        opened.SetCanceled(cancellation);
        return true;
    }

    private static void DropUnlessInstalled(string hash)
    {
        if (!Installed().ContainsValue(hash)) Packs.Drop(hash);
    }
}
