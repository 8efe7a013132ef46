using Engine.Content;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>All things and people of a content folder, one row each. Its file says only who does what with a thing; the rest is known from the templates.</summary>
public sealed class AssetList : Asset, IListsTemplates
{
    [Setup] public AssetListData[]? dataArray = [];
    [Setup] public AssetListData[]? charactersArray = [];

    public void Add(AssetListData row) => dataArray = [.. dataArray ?? [], row];

    /// <summary>One row a name; a second is left out.</summary>
    public void AddCharacter(AssetListData row)
    {
        if (charactersArray?.Any(known => known.name == row.name) != true) charactersArray = [.. charactersArray ?? [], row];
    }

    /// <summary>Takes its rows from a text. People whom the text doesn't name stay.</summary>
    public void UpdateAssetList(string json)
    {
        var before = charactersArray ?? [];
        SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
        foreach (var row in before) AddCharacter(row);
    }

    void IListsTemplates.AddTemplates(IReadOnlyList<TemplateOutline> templates)
    {
        var rows = (dataArray ?? []).Concat(charactersArray ?? []).ToLookup(static row => row.name);
        foreach (var template in templates)
        {
            if (template.Text<Base>("baseName") is not { Length: > 0 } name) continue;
            var row = rows[name].FirstOrDefault();
            if (row is null)
            {
                row = new AssetListData { name = name };
                if (template.Has<ISomebody>()) AddCharacter(row);
                else Add(row);
            }
            row.spriteName ??= template.Picture;
            row.section ??= template.Text<Base>("sectionName");
            row.ingredientType ??= template.Text<Ingredient>("ingredientType");
            if (row.snapChannels.Length == 0) row.snapChannels = [.. template.Texts<Snappable>("snapChannels")];
        }
    }
}
