/*
 * Picks one of four jobs from the command line: printing the help, listing the uploads, removing
 * one, or serving until a signal arrives. Listing and removing work directly on the store in the
 * gallery's folder, without starting a server. The failures caught below become a message on the
 * error stream and exit code 1; removing an id that isn't there also ends with 1.
 */
using System.Data.Common;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Backend;

// Runs the gallery server as a program of its own, for a family or a school.
try
{
    var options = CommandLine.Read(args);
    if (options.IsHelpRequested) Console.WriteLine(CommandLine.Help);
    else if (options.IsListRequested) List(options.Folder);
    else if (options.IdToRemove is { } id) return Remove(options.Folder, id) ? 0 : 1;
    else await Serve(options);
    return 0;
}
catch (FormatException failure)
{
    Console.Error.WriteLine($"{failure.Message}\n{CommandLine.Help}");
}
catch (Exception failure) when (failure is IOException or SocketException or UnauthorizedAccessException or DbException
    or NotSupportedException or InvalidOperationException or ArgumentException)
{
    Console.Error.WriteLine($"The gallery can't be opened: {failure.Message}");
}
return 1;

// The constructor of Store creates a missing folder, so without this check a mistyped path would
// leave an empty gallery behind. The exception is an IOException and reaches the second handler
// above.
static Store Open(string folder) =>
    Directory.Exists(folder) ? new Store(folder) : throw new DirectoryNotFoundException($"There is no gallery in {folder}");

// Also saves the picture of each upload as a file, because many uploads have the same name.
static void List(string folder)
{
    var store = Open(folder);
    var pictures = Directory.CreateDirectory(GetPicturesFolder(folder)).FullName;
    foreach (var (id, type, name) in store.ListAll())
    {
        // Scenes have JPEG thumbnails, things have PNG. A scene uploaded without screenshots has
        // an empty thumbnail and gives a file of zero bytes.
        File.WriteAllBytes(Path.Combine(pictures, $"{id}.{(type == nameof(Store.Kind.Scene) ? "jpg" : "png")}"), store.FindThumbnail(id));
        Console.WriteLine($"{id}  {type,-10}  {name}");
    }
    Console.WriteLine($"The pictures were saved in {pictures}");
}

static string GetPicturesFolder(string folder) => Path.Combine(folder, "pictures");

static bool Remove(string folder, string id)
{
    var isRemoved = Open(folder).Remove(id);
    // The folder may be missing, since it is listing that creates it. The pattern below matches
    // either ending, jpg or png.
    if (isRemoved && Directory.Exists(GetPicturesFolder(folder)))
    {
        // The folder may contain other files of the family.
        foreach (var picture in Directory.GetFiles(GetPicturesFolder(folder), $"{id}.*")) File.Delete(picture);
    }
    Console.WriteLine(isRemoved ? $"{id} was removed" : $"There is no upload with the id {id}");
    return isRemoved;
}

static async Task Serve(CommandLine options)
{
    await using var server = await GalleryServer.Start(options.Folder, options.Address, options.Code);
    server.Failed += static failure => Console.Error.WriteLine(failure);
    Console.WriteLine($"The gallery can be reached at {server.Address.Replace("0.0.0.0", GetLocalAddress())}");
    var stopRequest = new TaskCompletionSource();
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    await stopRequest.Task;

    void Stop(PosixSignalContext signal)
    {
        // Keeps the runtime from ending the process at once, so that Serve can continue after its
        // wait and dispose of the server.
        signal.Cancel = true;
        // A second signal finds the task already completed, where SetResult would throw.
        stopRequest.TrySetResult();
    }
}

// Returns this computer's address in the local network, where host names often don't resolve.
static string GetLocalAddress() =>
    (from network in NetworkInterface.GetAllNetworkInterfaces()
     where network.OperationalStatus == OperationalStatus.Up && network.NetworkInterfaceType != NetworkInterfaceType.Loopback
     let properties = network.GetIPProperties()
     orderby properties.GatewayAddresses.Count descending
     from address in properties.UnicastAddresses
     where address.Address.AddressFamily == AddressFamily.InterNetwork
     select $"{address.Address}").FirstOrDefault("127.0.0.1");
