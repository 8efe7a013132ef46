namespace Engine.Platform;

/// <summary>Lets only addresses of the web through.</summary>
/// <param name="open">Shows a page; answers whether that worked.</param>
internal sealed class LinkOpener(Func<string, bool> open) : ILinkOpener
{
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || (link.Scheme != Uri.UriSchemeHttp && link.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"LinkOpener: this is no address of the web: {address}");
            return false;
        }
        var isOpen = open(link.AbsoluteUri);
        if (!isOpen) Log.Warning($"LinkOpener: nothing on this machine opens {link}");
        return isOpen;
    }
}
