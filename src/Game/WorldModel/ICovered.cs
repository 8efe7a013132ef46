namespace Game.WorldModel;

/// <summary>A part that heeds what its thing lies in: a basket, a cupboard, and whether something is shut over it.</summary>
public interface ICovered
{
    /// <summary>Something around it was opened or shut, or it has come to another place.</summary>
    void OnCoversChanged();

    /// <summary>It lies in this container from now on.</summary>
    void OnTakenIn(Container container) { }
}
