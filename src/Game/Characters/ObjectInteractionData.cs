using Engine;
using Engine.Content;
using Engine.Objects;
using Game.Kitchen.Recipes;

namespace Game.Characters;

/// <summary>The characters' reactions to items, collected from the lists of all places.</summary>
public sealed class ObjectInteractionData : Asset
{
    public const string DIY_CHAR_NAME = CharInteractionsMap.DIY_CHAR_NAME;

    private static readonly (string Character, Func<AssetListData, string?> Trigger)[] Columns =
    [
        ("Vessa", static row => row.vessaInteractions),
        ("Ro", static row => row.boyInteractions),
        ("Baby", static row => row.babyInteractions),
        ("Mom", static row => row.momInteractions),
        ("Dad", static row => row.dadInteractions),
        ("Grandma", static row => row.grandmaInteractions),
        ("Grandpa", static row => row.grandpaInteractions),
        ("Ava", static row => row.avaInteractions),
        ("Emma", static row => row.emmaInteractions),
        ("Lena", static row => row.lenaInteractions),
        ("Maya", static row => row.mayaInteractions),
        (DIY_CHAR_NAME, static row => row.diyInteractions),
    ];

    private readonly Dictionary<string, Dictionary<string, string>> objectInteractionsMap =
        Columns.ToDictionary(static column => column.Character, static _ => new Dictionary<string, string>());
    private bool hasInitialized;

    /// <summary>Starts to load the lists, once. Until they are loaded, no character reacts to anything.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        Assets.LoadAll<AssetList>().Completed += OnAssetListsLoaded;
    }

    /// <summary>Adds the reactions in one more list. They replace those in earlier lists.</summary>
    public void AddInteractionFor(AssetList list)
    {
        foreach (var row in list.dataArray ?? [])
        {
            foreach (var (character, triggerOf) in Columns)
                if (row.name is { } name && triggerOf(row) is { } trigger && !string.IsNullOrWhiteSpace(trigger))
                    objectInteractionsMap[character][name] = trigger;
        }
    }

    /// <summary>Returns the trigger for a character's reaction, null for none. Some characters share another one's reactions.</summary>
    public string? GetTrigger(Character character, string interactable)
    {
        var reactions = objectInteractionsMap.GetValueOrDefault(CharInteractionsMap.GetKey(character))
            ?? objectInteractionsMap.GetValueOrDefault(character.SharesTastesWith);
        return reactions?.GetValueOrDefault(interactable);
    }

    private void OnAssetListsLoaded(Load load)
    {
        var lists = (load as Load<IReadOnlyList<AssetList>>)?.Result;
        if (load.HasFailed) Log.Error($"{Key} - Error loading Asset Lists - Operation not valid!");
        if (lists is null) Log.Error($"{Key} - Error loading Asset Lists - Result null!");
        if (load.HasFailed || lists is null) Log.Error($"{Key} - Error loading Asset Lists!");
        else foreach (var list in lists) AddInteractionFor(list);
    }
}
