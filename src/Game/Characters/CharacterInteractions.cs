using Engine.Objects;

namespace Game.Characters;

/// <summary>The sheet of greetings. Its file says only who greets whom in a way of their own; all others do the usual.</summary>
public sealed class CharacterInteractions : Asset
{
    [Setup] public string SheetName { get; private set; } = "";
    [Setup] public string WorksheetName { get; private set; } = "";
    [Setup] public CharacterInteractionsData[] dataArray { get; private set; } = [];

    /// <summary>What two people do whom the sheet doesn't name, wherever they come from; without it they do nothing.</summary>
    [Setup] public string? usual { get; private set; }
}
