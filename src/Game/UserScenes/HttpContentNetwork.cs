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
/// Fetches catalogues, and packs as zip files, over HTTP or from the game's content folder, depending on the address.
/// Content that a catalogue lists without a file came with the game.
/// </summary>
public sealed class HttpContentNetwork : IContentNetwork
{
    private const int MaxFileBytes = 4 << 20; // the limit for files other than packs, in bytes
    private const int MaxPackBytes = 128 << 20;
    private const int HashLength = 64;
    private const string InstalledPacks = "InstalledPacks"; // the setting with the installed hash for each label; labels may share a pack
    private const string CatalogueFolder = "Catalogues";

    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(20);
    // For optional files, and for catalogues of which there is a copy from an earlier run.
    private static readonly TimeSpan OptionalFileTimeout = TimeSpan.FromSeconds(4);
    private static readonly HttpClient Web =
        new(new SocketsHttpHandler { AllowAutoRedirect = false, ConnectTimeout = ResponseTimeout }) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly ConcurrentDictionary<string, (string Address, PackEntry Entry)> packs = [];
    // For each label of content that came with the game: the size and the hash of the catalogue that lists it.
    private readonly ConcurrentDictionary<string, (int Size, string Hash)> bundledContent = [];

    public Load<byte[]> Fetch(string address) =>
        Loads.Follow(Task.Run(() => FetchFile(address, OptionalFileTimeout)), isLong: IsWeb(address));

    public Load LoadCatalogue(string address) => Loads.Follow(Task.Run(async () =>
    {
        if (IsWeb(address)) await LoadNewestCatalogue(address, GetLocalCopyPath(address));
        else ReadCatalogue(await FetchFile(address, ResponseTimeout), address);
        return address;
    }), isLong: IsWeb(address));

    public Load<long> FindDownloadSize(string key)
    {
        if (packs.TryGetValue(key, out var pack)) return Loads.FromResult(Packs.Has(pack.Entry.hash) ? 0 : pack.Entry.size);
        var isNew = bundledContent.TryGetValue(key, out var catalogue) && ReadInstalledHashes().GetValueOrDefault(key) != catalogue.Hash;
        return Loads.FromResult(isNew ? catalogue.Size : 0L);
    }

    public Load Download(string key, CancellationToken cancellation)
    {
        if (!packs.TryGetValue(key, out var pack) || Packs.Has(pack.Entry.hash))
        {
            Log.Info($"HttpContentNetwork: {key} is already on this device");
            if (pack.Entry is { } installed) SetInstalledHash(key, installed.hash);
            else if (bundledContent.TryGetValue(key, out var catalogue)) SetInstalledHash(key, catalogue.Hash);
            return Loads.FromResult(key);
        }
        var bytesReceived = 0L;
        var completion = new TaskCompletionSource<string>();
        var unpacking = Loads.Follow(
            Task.Run(() => FetchPack(pack.Address, pack.Entry, count => bytesReceived += count, cancellation), CancellationToken.None),
            isLong: true);
        unpacking.Completed += _ =>
        {
            if (unpacking.Result is { } folder) InstallPack(key, pack.Entry.hash, folder, cancellation, completion);
            else HandleFailure(key, unpacking.Failure!, completion);
        };
        return Loads.Follow(completion.Task, () => Math.Min(1, (float)bytesReceived / pack.Entry.size), cancellation, isLong: true);
    }

    public void ClearCache(string key) => SetInstalledHash(key, null);

    /// <summary>Sets the hash that is installed for a label, or removes it if null. A pack without any label is deleted.</summary>
    private static void SetInstalledHash(string label, string? hash)
    {
        var installed = ReadInstalledHashes();
        var previousHash = installed.GetValueOrDefault(label);
        if (previousHash == hash) return;
        if (hash is null) installed.Remove(label);
        else installed[label] = hash;
        Settings.SetText(InstalledPacks, JsonSerializer.Serialize(installed));
        if (IsPack(hash) || IsPack(previousHash)) Settings.Flush(); // if the game is killed, no pack may be left without a label
        if (previousHash is not null && !installed.ContainsValue(previousHash)) Packs.Remove(previousHash);
    }

    /// <summary>
    /// Whether the hash is that of a pack. Catalogues without packs have hashes too, but writing the settings for each of their labels
    /// would delay the map on a slow disk.
    /// </summary>
    private static bool IsPack(string? hash) => hash is not null && Packs.Has(hash);

    /// <summary>Returns the installed hash of each label. If the setting is damaged, it is rebuilt as packs are requested.</summary>
    private static Dictionary<string, string> ReadInstalledHashes() =>
        SerDes.DeserializeRawData<Dictionary<string, string>>(Settings.GetText(InstalledPacks), SerDes.EncodingType.JSON) ?? [];

    private static bool IsWeb(string address) =>
        address.StartsWith("http://", StringComparison.Ordinal) || address.StartsWith("https://", StringComparison.Ordinal);

    private static bool IsOnContentNetwork(string address) =>
        address.StartsWith(AddressablesRuntimeData.RemoteURL + "/", StringComparison.Ordinal);

    private static string GetLocalCopyPath(string address)
    {
        var name = address[(address.LastIndexOf('/') + 1)..];
        return DataFolder.IsFileName(name)
            ? Path.Combine(DataFolder.Path, CatalogueFolder, name)
            : throw new InvalidDataException($"{address} doesn't end in a valid file name");
    }

    /// <summary>
    /// Loads the newest catalogue, or the copy from last time if the network doesn't answer or answers with something else.
    /// Downloaded places can therefore be played offline.
    /// </summary>
    private async Task LoadNewestCatalogue(string address, string copyPath)
    {
        var isKnown = File.Exists(copyPath);
        try
        {
            var catalogue = await FetchFile(address, isKnown ? OptionalFileTimeout : ResponseTimeout);
            ReadCatalogue(catalogue, address);
            SaveLocalCopy(catalogue, copyPath);
        }
        catch (Exception failure) when (isKnown)
        {
            Log.Info($"HttpContentNetwork: using the saved copy of {address}: {failure.Message}");
            ReadCatalogue(await File.ReadAllBytesAsync(copyPath), address);
        }
    }

    private static void SaveLocalCopy(byte[] catalogue, string copyPath)
    {
        try
        {
            if (File.Exists(copyPath) && File.ReadAllBytes(copyPath).AsSpan().SequenceEqual(catalogue)) return;
            DataFile.MakeFolder(Path.GetDirectoryName(copyPath)!);
            SafeFile.Write(copyPath, catalogue);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"HttpContentNetwork: can't save {copyPath}: {failure.Message}");
        }
    }

    /// <summary>
    /// Reads a catalogue. An array lists labels of content that came with the game, which is reported as new whenever the array changes;
    /// an object has a pack for each label.
    /// </summary>
    private void ReadCatalogue(byte[] catalogue, string address)
    {
        using var json = JsonDocument.Parse(catalogue, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        if (json.RootElement.ValueKind == JsonValueKind.Array)
        {
            var hash = Convert.ToHexStringLower(SHA256.HashData(catalogue));
            foreach (var label in json.RootElement.Deserialize<List<string>>()!) bundledContent[label] = (catalogue.Length, hash);
            return;
        }
        var folder = address[..(address.LastIndexOf('/') + 1)];
        foreach (var (label, pack) in json.RootElement.Deserialize<Dictionary<string, PackEntry>>()!)
        {
            if (pack is not { size: > 0 and <= MaxPackBytes, hash.Length: HashLength } || !pack.hash.All(char.IsAsciiHexDigitLower)
                || !DataFolder.IsFileName(pack.file ?? ""))
                throw new InvalidDataException($"{address}: the entry for {label} has an invalid file name, size or hash");
            packs[label] = (folder + pack.file, pack);
        }
    }

    private static async Task<byte[]> FetchFile(string address, TimeSpan responseTimeout)
    {
        using var file = new MemoryStream();
        await Copy(address, file, MaxFileBytes, static _ => { }, responseTimeout, CancellationToken.None);
        return file.ToArray();
    }

    /// <summary>Downloads a pack, unpacks it and returns its folder. The zip file stays in memory, so none can be left behind.</summary>
    private static async Task<string> FetchPack(string address, PackEntry pack, Action<int> onBytesReceived, CancellationToken cancellation)
    {
        using var zip = new MemoryStream();
        await Copy(address, zip, pack.size, onBytesReceived, ResponseTimeout, cancellation);
        if (zip.Length < pack.size) throw new InvalidDataException($"{address} ended after {zip.Length} of {pack.size} bytes");
        zip.Position = 0;
        if (Convert.ToHexStringLower(await SHA256.HashDataAsync(zip, cancellation)) != pack.hash)
            throw new InvalidDataException($"{address} is damaged: its hash isn't {pack.hash}");
        zip.Position = 0;
        return Packs.Unpack(zip, pack.hash, cancellation);
    }

    private static async Task Copy(
        string address, Stream destination, long maxBytes, Action<int> onBytesReceived, TimeSpan responseTimeout,
        CancellationToken cancellation)
    {
        // Content can name any address, but a game for children must contact nothing except its own network.
        if (IsWeb(address) && !IsOnContentNetwork(address)) throw new IOException($"{address} isn't on the content network");
        using var timeoutSource = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        timeoutSource.CancelAfter(responseTimeout);
        try
        {
            using var response = IsWeb(address)
                ? await Web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, timeoutSource.Token)
                : null;
            await using var source = response is null
                ? Assets.OpenFile(address)
                : await response.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(timeoutSource.Token);
            var buffer = new byte[1 << 16];
            for (int count; (count = await source.ReadAsync(buffer, timeoutSource.Token)) > 0; destination.Write(buffer, 0, count))
            {
                timeoutSource.CancelAfter(responseTimeout);
                if (destination.Length + count > maxBytes) throw new InvalidDataException($"{address} is larger than {maxBytes} bytes");
                onBytesReceived(count);
            }
        }
        catch (OperationCanceledException) when (!cancellation.IsCancellationRequested)
        {
            throw new TimeoutException($"{address} sent nothing for {responseTimeout.TotalSeconds} seconds");
        }
    }

    /// <summary>Ends a failed download. An older version on this device is used instead, unless the player has cancelled.</summary>
    private static void HandleFailure(string label, Exception failure, TaskCompletionSource<string> completion)
    {
        var isCancelled = failure is OperationCanceledException;
        if (!isCancelled) Log.Warning($"HttpContentNetwork: can't download {label}: {failure.Message}");
        if (!isCancelled && ReadInstalledHashes().TryGetValue(label, out var installedHash) && Packs.Has(installedHash))
            completion.SetResult(label);
        else completion.SetException(failure);
    }

    /// <summary>Adds a downloaded pack to the game's content. It replaces an older version only from the next start on.</summary>
    private static void InstallPack(
        string label, string hash, string folder, CancellationToken cancellation, TaskCompletionSource<string> completion)
    {
        if (EndIfCancelled(hash, cancellation, completion)) return;
        var load = Assets.AddPack(folder);
        load.Completed += _ =>
        {
            if (EndIfCancelled(hash, cancellation, completion)) return;
            if (load.HasFailed)
            {
                DeleteUnlessInstalled(hash);
                HandleFailure(label, load.Failure!, completion);
                return;
            }
            Packs.Keep(hash); // an earlier download of it may have been cancelled meanwhile
            SetInstalledHash(label, hash);
            completion.SetResult(label);
        };
    }

    /// <summary>If the player has cancelled the download, ends it and deletes the pack, unless a label needs it.</summary>
    /// <returns>Whether the player has cancelled the download.</returns>
    private static bool EndIfCancelled(string hash, CancellationToken cancellation, TaskCompletionSource<string> completion)
    {
        if (!cancellation.IsCancellationRequested) return false;
        DeleteUnlessInstalled(hash);
        completion.SetCanceled(cancellation);
        return true;
    }

    private static void DeleteUnlessInstalled(string hash)
    {
        if (!ReadInstalledHashes().ContainsValue(hash)) Packs.Remove(hash);
    }
}
