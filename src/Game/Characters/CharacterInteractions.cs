using Engine.Objects;

namespace Game.Characters;

/// <summary>The table of greetings. It lists only pairs with a special greeting; all others use the usual one.</summary>
public sealed class CharacterInteractions : Asset
{
    [Setup] public string SheetName { get; private set; } = "";
    [Setup] public string WorksheetName { get; private set; } = "";
    [Setup] public CharacterInteractionsData[] dataArray { get; private set; } = [];

    /// <summary>The greeting for all pairs that the table doesn't list; null for none.</summary>
    [Setup] public string? usual { get; private set; }
}
