namespace Engine.Platform;

/// <summary>Opens web addresses and rejects all others.</summary>
/// <param name="open">Opens a page, and returns whether that worked.</param>
internal sealed class LinkOpener(Func<string, bool> open) : ILinkOpener
{
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link)
            || (link.Scheme != Uri.UriSchemeHttp && link.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"LinkOpener: only web addresses can be opened, not {address}");
            return false;
        }
        var isOpen = open(link.AbsoluteUri);
        if (!isOpen) Log.Warning($"LinkOpener: {link} can't be opened");
        return isOpen;
    }
}
