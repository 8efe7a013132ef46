using Engine.Content;
using Engine.Objects;

namespace Game.Characters;

/// <summary>The sheet of greetings. Its file says only who greets whom in a way of their own; all others do the usual.</summary>
public sealed class CharacterInteractions : Asset, IListsTemplates
{
    [Setup] public string SheetName { get; private set; } = "";
    [Setup] public string WorksheetName { get; private set; } = "";
    [Setup] public CharacterInteractionsData[] dataArray { get; private set; } = [];

    /// <summary>What everybody does whom the sheet doesn't name; without it they do nothing.</summary>
    [Setup] private string? usual;

    void IListsTemplates.AddTemplates(IReadOnlyList<TemplateOutline> templates)
    {
        if (usual is null) return;
        string[] people = [.. templates.Where(static template => template.Has<Character>()).Select(static template => template.Key), CharInteractionsMap.DIY_CHAR_NAME];
        var known = dataArray.Select(static row => (row.charactera, row.characterb)).ToHashSet();
        var others = people.SelectMany(_ => people, static (one, other) => (one, other)).Where(pair => !known.Contains(pair));
        dataArray = [.. dataArray, .. others.Select(pair => new CharacterInteractionsData { charactera = pair.one, characterb = pair.other, triggera = usual })];
    }
}
