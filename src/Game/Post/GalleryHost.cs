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

namespace Game.Post;

/// <summary>
/// Knows where the gallery is. A family or a school has one for all its machines, and writes down where; everybody else gets one inside the game,
/// which opens when somebody first asks for it and lives as long as the game.
/// </summary>
public sealed class GalleryHost : Component
{
    /// <summary>How addresses begin that lead to the gallery, wherever that is.</summary>
    public const string Scheme = "gallery:";

    /// <summary>Among the player's data: { "address": "http://192.168.0.5:8123", "code": "otters" }.</summary>
    public const string ConfigurationFile = "gallery.json";

    private const string Folder = "Gallery";
    private const string Unfinished = "unfinished"; // lies beside a gallery that is still being filled
    private const string Homemade = "Homemade";
    private const string SecretKey = "GallerySecret";
    private const int SecretBytes = 24;

    private static GalleryHost? instance;

    private static readonly JsonSerializerOptions AsPeopleWrite = new() { AllowTrailingCommas = true, PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip };

    private Configuration? configuration = new(); // nothing if nobody can read it
    private TaskCompletionSource<Func<string, string, Task>?> filling = new();
    private Task<GalleryServer>? server;

    /// <summary>
    /// The group's code word, and a secret that this installation made for itself. Together they tell the gallery whose things are whose.
    /// Names of things carry another id, which everybody sees.
    /// </summary>
    public static string Key => Instance.configuration?.Code + Secret;

    /// <summary>The one inside the game always can, another one only with a network.</summary>
    public static bool CanBeReached =>
        Instance.configuration?.Address is not { Length: > 0 } shared || (Uri.TryCreate(shared, UriKind.Absolute, out var address) && address.IsLoopback) || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>It belongs to several machines, and others look after it.</summary>
    public static bool IsShared => Instance.configuration?.Address is { Length: > 0 };

    private static string UnfinishedSign => DataFolder.Resolve($"{Folder}/{Unfinished}");

    private static bool IsFilled => DataFile.Exists(Store.FileIn(DataFolder.Resolve(Folder))) && !File.Exists(UnfinishedSign);

    private static GalleryHost Instance => instance.Alive() ?? (instance = Open());

    private static string Secret
    {
        get
        {
            if (Settings.GetText(SecretKey).Length > 0) return Settings.GetText(SecretKey);
            Settings.SetText(SecretKey, NewSecret());
            Settings.Flush(); // without it, what is given away now would be nobody's tomorrow
            return Settings.GetText(SecretKey);
        }
    }

    protected override void OnDestroyed()
    {
        if (server is not { } running) return;
        filling.TrySetCanceled();
        Task.Run(async () => await (await running).DisposeAsync()).ContinueWith(static _ => { }, TaskScheduler.Default).Wait();
    }

    /// <summary>The address that a request goes to. The first time, that takes as long as it takes to open the gallery.</summary>
    internal static Task<string> Resolve(string address) =>
        address.StartsWith(Scheme, StringComparison.Ordinal) ? Instance.FindAddress(address[Scheme.Length..]) : Task.FromResult(address);

    private async Task<string> FindAddress(string path)
    {
        if (configuration is null) throw new IOException($"{ConfigurationFile} can't be read"); // what a child gives there mustn't land here
        if (configuration.Address is { Length: > 0 } shared) return $"{shared.TrimEnd('/')}/{path}";
        try { return (await (server ?? OpenOwn())).Address + path; }
        catch (Exception failure) when (failure is not OperationCanceledException) { throw new IOException($"The gallery doesn't open: {failure.Message}", failure); }
    }

    private Task<GalleryServer> OpenOwn()
    {
        var filled = filling = new(TaskCreationOptions.RunContinuationsAsynchronously);
        var opening = server = Task.Run(() => Serve(filled.Task));
        if (Assets.Exists<FirstFilling>(Homemade) && !IsFilled) StartRoutine(Assets.Get<FirstFilling>(Homemade).Prepare(Fill));
        else Fill(null);
        return opening;
    }

    private void Fill(Func<string, string, Task>? fill)
    {
        filling.SetResult(fill);
        filling = new(); // what was packed isn't kept
        Loads.Follow(server!).Completed += GiveUpIfClosed;
    }

    /// <summary>The next visitor finds it open, if need be a new one.</summary>
    private void GiveUpIfClosed(Load opening)
    {
        if (!opening.HasFailed) return;
        server = null;
        if (!Store.IsDamage(opening.Failure)) return;
        var file = Store.FileIn(DataFolder.Resolve(Folder));
        File.Delete($"{file}-shm");
        foreach (var part in (string[])[$"{file}-wal", file])
            if (File.Exists(part)) DataFile.MoveAside(part, opening.Failure!.Message);
    }

    private static GalleryHost Open()
    {
        var home = new SceneObject(nameof(GalleryHost));
        var host = home.Add<GalleryHost>();
        home.KeepAcrossScenes();
        if (SerDes.Exists(ConfigurationFile, isPersistentData: true)) host.configuration = ReadConfiguration();
        return host;
    }

    /// <summary>A grown-up has written it by hand: it stays where it is, and the log says what is wrong with it.</summary>
    private static Configuration? ReadConfiguration()
    {
        try
        {
            var written = JsonSerializer.Deserialize<Configuration>(File.ReadAllText(DataFolder.Resolve(ConfigurationFile)), AsPeopleWrite);
            if (written?.Address is not { Length: > 0 } address) throw new JsonException("there is no \"address\" in it");
            return address.Contains("://", StringComparison.Ordinal) ? written : written with { Address = $"http://{address}" };
        }
        catch (Exception failure) when (failure is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{ConfigurationFile} can't be read, so there is no gallery: {failure.Message}");
            return null;
        }
    }

    private static async Task<GalleryServer> Serve(Task<Func<string, string, Task>?> filling)
    {
        var fill = await filling;
        if (!DataFile.LookForFolder()) throw new DirectoryNotFoundException($"{DataFolder.Path} is gone"); // it may be back, with a full one
        if (fill is not null) BeginAnew();
        var server = await GalleryServer.Start(DataFolder.Resolve(Folder));
        server.Failed += static failure => Log.Failure(nameof(GalleryServer), failure);
        if (fill is null) return server;
        try
        {
            await fill(server.Address, NewSecret());
            File.Delete(UnfinishedSign);
            return server;
        }
        catch
        {
            await server.DisposeAsync();
            Store.Delete(DataFolder.Resolve(Folder)); // the rooms need what is left of the disk
            throw;
        }
    }

    /// <summary>Who ends the game before all is in it finds a full one tomorrow. Nobody has given anything to a half-filled one.</summary>
    private static void BeginAnew()
    {
        Directory.CreateDirectory(DataFolder.Resolve(Folder));
        File.WriteAllText(UnfinishedSign, "");
        Store.Delete(DataFolder.Resolve(Folder));
    }

    private static string NewSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(SecretBytes));

    /// <summary>What a family or a school has written down.</summary>
    private sealed record Configuration(string? Address = "", string? Code = "");
}
