using Engine.Content;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>
/// All items and characters of a content folder, one row each.
/// Its file contains only how characters use an item; the rest comes from the templates.
/// </summary>
public sealed class AssetList : Asset, IListsTemplates
{
    [Setup] public AssetListData[]? dataArray = [];
    [Setup] public AssetListData[]? charactersArray = [];

    public void Add(AssetListData row) => dataArray = [.. dataArray ?? [], row];

    /// <summary>Adds a character, unless the name exists already.</summary>
    public void AddCharacter(AssetListData row)
    {
        if (charactersArray?.Any(known => known.name == row.name) != true) charactersArray = [.. charactersArray ?? [], row];
    }

    /// <summary>Replaces the rows by those in a JSON text. Characters that it doesn't contain are kept.</summary>
    public void UpdateAssetList(string json)
    {
        var previousCharacters = charactersArray ?? [];
        SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
        foreach (var row in previousCharacters) AddCharacter(row);
    }

    void IListsTemplates.AddTemplates(IReadOnlyList<TemplateOutline> templates)
    {
        var rows = (dataArray ?? []).Concat(charactersArray ?? []).ToLookup(static row => row.name);
        foreach (var template in templates)
        {
            if (template.GetText<Base>("baseName") is not { Length: > 0 } name) continue;
            var row = rows[name].FirstOrDefault();
            if (row is null)
            {
                row = new AssetListData { name = name };
                if (template.Has<ICharacter>()) AddCharacter(row);
                else Add(row);
            }
            row.spriteName ??= template.Picture;
            row.section ??= template.GetText<Base>("sectionName");
            row.ingredientType ??= template.GetText<Ingredient>("ingredientType");
            if (row.snapChannels.Length == 0) row.snapChannels = [.. template.GetTexts<Snappable>("snapChannels")];
        }
    }
}
