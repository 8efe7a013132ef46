namespace Engine.Platform;

/// <summary>Opens addresses outside the game.</summary>
public interface ILinkOpener
{
    /// <summary>Opens a page of the web. Refuses everything else, since addresses may come from strangers.</summary>
    bool Open(string address);
}
