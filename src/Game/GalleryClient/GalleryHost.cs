using System.Net.NetworkInformation;
using System.Security.Cryptography;
using System.Text.Json;
using Backend;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Gallery.Requests;

namespace Game.GalleryClient;

/// <summary>
/// Finds the gallery. <see cref="ConfigurationFile"/> may name one that a family or a school shares.
/// Otherwise the game runs one itself, which starts with the first request and stops with the game.
/// </summary>
public sealed class GalleryHost : Component
{
    /// <summary>The beginning of addresses that lead to the gallery, wherever it runs.</summary>
    public const string Scheme = "gallery:";

    /// <summary>
    /// The file among the player's data that names a shared gallery: { "address": "http://192.168.0.5:8123", "code": "otters" }.
    /// </summary>
    public const string ConfigurationFile = "gallery.json";

    private const string Folder = "Gallery";
    private const string UnfinishedMarker = "unfinished"; // a file that exists while a new gallery is being filled
    private const string InitialContent = "Homemade"; // an asset
    private const string SecretKey = "GallerySecret";
    private const int SecretBytes = 24;

    private static GalleryHost? instance;

    private static readonly JsonSerializerOptions LenientJson = new()
    {
        AllowTrailingCommas = true, PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip,
    };

    private Configuration? configuration = new(); // null if the file can't be read

    // Completed with the function that fills a new gallery, or with null if the gallery is filled already.
    private TaskCompletionSource<Func<string, string, Task>?> preparation = new();
    private Task<GalleryServer>? server;

    /// <summary>
    /// The authorization for requests: the group's code word, and a secret that this installation has generated.
    /// It decides who may change an upload. Names of objects contain another id, which is public.
    /// </summary>
    public static string Authorization => Instance.configuration?.Code + Secret;

    /// <summary>Whether this computer has the network connection that the gallery needs. One on this computer needs none.</summary>
    public static bool CanBeReached =>
        Instance.configuration?.Address is not { Length: > 0 } shared
            || (Uri.TryCreate(shared, UriKind.Absolute, out var address) && address.IsLoopback) || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Whether <see cref="ConfigurationFile"/> names a gallery that several computers share.</summary>
    public static bool IsShared => Instance.configuration?.Address is { Length: > 0 };

    private static string UnfinishedMarkerPath => DataFolder.Resolve($"{Folder}/{UnfinishedMarker}");

    private static bool IsFilled => DataFile.Exists(Store.FileIn(DataFolder.Resolve(Folder))) && !File.Exists(UnfinishedMarkerPath);

    private static GalleryHost Instance => instance.Alive() ?? (instance = Create());

    private static string Secret
    {
        get
        {
            if (Settings.GetText(SecretKey).Length > 0) return Settings.GetText(SecretKey);
            Settings.SetText(SecretKey, CreateSecret());
            Settings.Flush(); // if a crash lost the secret, the game couldn't change its uploads any more
            return Settings.GetText(SecretKey);
        }
    }

    protected override void OnDestroyed()
    {
        if (server is not { } running) return;
        preparation.TrySetCanceled();
        // Waits until the server has stopped. It may also have failed to start.
        Task.Run(async () => await (await running).DisposeAsync()).ContinueWith(static _ => { }, TaskScheduler.Default).Wait();
    }

    /// <summary>Returns the address for a request. The first call waits until the game's own gallery has started.</summary>
    internal static Task<string> Resolve(string address) =>
        address.StartsWith(Scheme, StringComparison.Ordinal) ? Instance.FindAddress(address[Scheme.Length..]) : Task.FromResult(address);

    private async Task<string> FindAddress(string path)
    {
        // Uploads for a shared gallery mustn't go to the game's own.
        if (configuration is null) throw new IOException($"{ConfigurationFile} can't be read");
        if (configuration.Address is { Length: > 0 } shared) return $"{shared.TrimEnd('/')}/{path}";
        try { return (await (server ?? StartOwnServer())).Address + path; }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            throw new IOException($"The game's own gallery can't be started: {failure.Message}", failure);
        }
    }

    private Task<GalleryServer> StartOwnServer()
    {
        var currentPreparation = preparation = new(TaskCreationOptions.RunContinuationsAsynchronously);
        var opening = server = Task.Run(() => StartServer(currentPreparation.Task));
        if (Assets.Exists<InitialGallery>(InitialContent) && !IsFilled)
            StartRoutine(Assets.Get<InitialGallery>(InitialContent).Prepare(FinishPreparation));
        else FinishPreparation(null);
        return opening;
    }

    private void FinishPreparation(Func<string, string, Task>? fillGallery)
    {
        preparation.SetResult(fillGallery);
        preparation = new(); // releases the prepared uploads
        Loads.Follow(server!).Completed += HandleFailedStart;
    }

    /// <summary>Lets the next request start the gallery again if it has failed to open. A damaged database is moved aside.</summary>
    private void HandleFailedStart(Load opening)
    {
        if (!opening.HasFailed) return;
        server = null;
        if (!Store.IsDamagedFile(opening.Failure)) return;
        var file = Store.FileIn(DataFolder.Resolve(Folder));
        File.Delete($"{file}-shm");
        foreach (var part in (string[])[$"{file}-wal", file])
            if (File.Exists(part)) DataFile.RecoverFromBackup(part, opening.Failure!.Message);
    }

    private static GalleryHost Create()
    {
        var sceneObject = new SceneObject(nameof(GalleryHost));
        var host = sceneObject.Add<GalleryHost>();
        sceneObject.KeepAcrossScenes();
        if (SerDes.Exists(ConfigurationFile, isPersistentData: true)) host.configuration = ReadConfiguration();
        return host;
    }

    /// <summary>
    /// Returns null if the file is invalid. It was written by hand, so it stays where it is, and the log says what is wrong.
    /// </summary>
    private static Configuration? ReadConfiguration()
    {
        try
        {
            var written = JsonSerializer.Deserialize<Configuration>(File.ReadAllText(DataFolder.Resolve(ConfigurationFile)), LenientJson);
            if (written?.Address is not { Length: > 0 } address) throw new JsonException("there is no \"address\" in it");
            return address.Contains("://", StringComparison.Ordinal) ? written : written with { Address = $"http://{address}" };
        }
        catch (Exception failure) when (failure is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{ConfigurationFile} can't be read, so there is no gallery: {failure.Message}");
            return null;
        }
    }

    private static async Task<GalleryServer> StartServer(Task<Func<string, string, Task>?> preparation)
    {
        var fillGallery = await preparation;
        // The folder may be available again later, with a complete gallery.
        if (!DataFile.CheckFolder()) throw new DirectoryNotFoundException($"The data folder {DataFolder.Path} is missing");
        if (fillGallery is not null) DeleteUnfinishedGallery();
        var server = await GalleryServer.Start(DataFolder.Resolve(Folder));
        server.Failed += static failure => Log.Failure(nameof(GalleryServer), failure);
        if (fillGallery is null) return server;
        try
        {
            await fillGallery(server.Address, CreateSecret());
            File.Delete(UnfinishedMarkerPath);
            return server;
        }
        catch
        {
            await server.DisposeAsync();
            Store.Delete(DataFolder.Resolve(Folder)); // the saved rooms need the disk space
            throw;
        }
    }

    /// <summary>
    /// Deletes an unfinished gallery, to which no player has uploaded anything yet.
    /// The new one is marked as unfinished until it is filled, so that the next start repeats this if the game ends too early.
    /// </summary>
    private static void DeleteUnfinishedGallery()
    {
        Directory.CreateDirectory(DataFolder.Resolve(Folder));
        File.WriteAllText(UnfinishedMarkerPath, "");
        Store.Delete(DataFolder.Resolve(Folder));
    }

    private static string CreateSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(SecretBytes));

    /// <summary>The content of <see cref="ConfigurationFile"/>.</summary>
    private sealed record Configuration(string? Address = "", string? Code = "");
}
