/*
 * Runs an HTTPS server inside the test process, on the loopback address, which plays a gallery for
 * the game's client. Open creates a certificate, makes the process trust it and starts the server,
 * so the address is ready when Open returns. Requests then reach Answer, which picks a reply by
 * the first part of the path and sends either JSON through Write or the picture bytes given to
 * Open. The JSON carries addresses that lead back to this server, so a client has to come again
 * for the pictures.
 */
using System.Net;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Backend;
using Backend.Records;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;

namespace Game.Tests.Gallery;

/// <summary>A gallery on the web with one robot and one castle. It sends the addresses of pictures instead of the pictures.</summary>
internal sealed class WebGallery : IAsyncDisposable
{
    private const string SuccessStatus = "ok"; // each gallery has a word of its own for success

    private readonly WebApplication app;
    private readonly byte[] picture;

    private WebGallery(X509Certificate2 certificate, byte[] picture)
    {
        this.picture = picture;
        // The empty builder brings no server of its own, so Kestrel is added explicitly. Port 0
        // lets the system choose a free port, which keeps galleries from colliding.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore()
            .ConfigureKestrel(options => options.Listen(IPAddress.Loopback, 0, site => site.UseHttps(certificate)));
        app = builder.Build();
        app.Run(Answer);
    }

    /// <summary>
    /// The chosen port is known only after StartAsync. The trailing slash is cut because callers
    /// append paths such as /robot.png.
    /// </summary>
    public string Address => app.Urls.First().TrimEnd('/');

    /// <summary>The number of requests for pictures. The connection fails at the first one.</summary>
    public int PictureRequests { get; private set; }

    /// <param name="folder">The folder for the certificate, which this process trusts from now on.</param>
    public static async Task<WebGallery> Open(string folder, byte[] picture)
    {
        using var key = RSA.Create();
        var request = new CertificateRequest("CN=gallery", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        // Clients look for the host of the address in this list. The address contains an IP, so
        // the entry has to be an IP as well; the subject name alone wouldn't match.
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        var certificate = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        var file = Path.Combine(folder, "certificate.pem");
        await File.WriteAllTextAsync(file, certificate.ExportCertificatePem());
        // The file has to be complete before the variable points to it. The 1 replaces a value
        // that is already set.
        _ = setenv("SSL_CERT_FILE", file, 1);
        var gallery = new WebGallery(certificate, picture);
        await gallery.app.StartAsync();
        return gallery;
    }

    public ValueTask DisposeAsync() => app.DisposeAsync();

    private Task Answer(HttpContext context)
    {
        var address = $"{Address}/robot.png";
        // The path starts with a slash, so the first element of the split is empty: /objects/a
        // gives "", "objects", "a". Unknown paths, also the bare slash, get the description of a
        // shared robot.
        switch (context.Request.Path.Value!.Split('/')[1])
        {
            case "robot.png":
                // The old count is compared, so only the first request is cut off. The second
                // finds 1 and receives the picture, which lets a client succeed by trying again.
                if (PictureRequests++ == 0) context.Abort();
                return context.Response.Body.WriteAsync(picture).AsTask();
            case "late.png":
                return SendLate(context);
            case "objects":
                var robot = new Backend.Records.Gallery
                {
                    diy_object_id = "1", display_name = "Robot", display_image = address, sub_type = "Small"
                };
                return Write(context, new GalleryInfo { status = SuccessStatus, data = [robot] });
            case "scenes":
                var castle = new GallerySceneData { scene_id = "2", display_name = "diy_Castle", display_image = address };
                return Write(context, new GalleryForSceneInfo { status = SuccessStatus, data = [castle] });
            case "screenshots":
                // The second picture comes a second later than the first and isn't counted in
                // PictureRequests.
                List<string> pictures = [address, $"{Address}/late.png"];
                return Write(context, new DisplayScreenShotsInfo { status = SuccessStatus, data = new() { display_images = pictures } });
            default:
                var photo = new Download.ImageData { name = "SavedPictures/Draggable_Robot#somebody_1.png", image = address };
                return Write(
                    context,
                    new Download.DownloadData
                    {
                        status = SuccessStatus,
                        data = new() { type = "Objects", display_name = "Robot", images_data = "not applicable", image_gallery = [photo] }
                    });
        }
    }

    private async Task SendLate(HttpContext context)
    {
        await Task.Delay(1000);
        await context.Response.Body.WriteAsync(picture);
    }

    // Variables that .NET sets don't reach the native library that checks certificates.
    [DllImport("libc")]
    private static extern int setenv(string name, string value, int overwrite);

    private static Task Write<T>(HttpContext context, T reply) =>
        JsonSerializer.SerializeAsync(context.Response.Body, reply, GalleryProtocol.Json);
}
