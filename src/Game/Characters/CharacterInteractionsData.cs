namespace Game.Characters;

/// <summary>What one person does when she greets another. The fields' names stand in files.</summary>
public sealed class CharacterInteractionsData
{
    public string charactera = "";
    public string characterb = "";
    public string triggera = "";

    public string Charactera => charactera;

    public string Characterb => characterb;

    public string Triggera => triggera;
}
