namespace Engine.Platform;

/// <summary>Opens web pages in the browser.</summary>
public interface ILinkOpener
{
    /// <summary>
    /// Opens a web page, and returns whether that worked. Rejects all other addresses, since they may come from strangers.
    /// </summary>
    bool Open(string address);
}
