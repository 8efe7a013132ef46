namespace Game.Characters;

/// <summary>One row of the table of greetings: what a character does when it greets another. Files use these field names.</summary>
public sealed class CharacterInteractionsData
{
    public string charactera = "";
    public string characterb = "";
    public string triggera = "";

    public string Charactera => charactera;

    public string Characterb => characterb;

    public string Triggera => triggera;
}
