using System.Runtime.InteropServices;
using Backend;

// The gallery as a program of its own, for a family or a school.
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

var folder = Option("--data") ?? "gallery";
if (args.Contains("--list"))
{
    foreach (var (id, name) in new Store(folder).ListAll()) Console.WriteLine($"{id}  {name}");
    return 0;
}
if (Option("--remove") is { } unwanted)
{
    var isGone = new Store(folder).Remove(unwanted);
    Console.WriteLine(isGone ? "It is gone" : "There is nothing with this id");
    return isGone ? 0 : 1;
}

await using var server = await GalleryServer.Start(folder, Option("--address") ?? "http://0.0.0.0:8123", Option("--code") ?? "");
server.Failed += static failure => Console.Error.WriteLine(failure);
Console.WriteLine($"The gallery is open at {server.Address.Replace("0.0.0.0", System.Net.Dns.GetHostName())}");
var end = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await end.Task;
return 0;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.TrySetResult();
}
