namespace Game.Kitchen.Recipes;

/// <summary>An item, and the animation trigger that each character uses for it. The fields' names are part of the file format.</summary>
public sealed class AssetListData
{
    public string? name;
    public string? spriteName;
    public string? section;
    public string[] attributes = [];
    public string[] snapChannels = [];
    public string? ingredientType;
    public string? vessaInteractions;
    public string? boyInteractions;
    public string? babyInteractions;
    public string? momInteractions;
    public string? dadInteractions;
    public string? grandmaInteractions;
    public string? grandpaInteractions;
    public string? avaInteractions;
    public string? emmaInteractions;
    public string? lenaInteractions;
    public string? mayaInteractions;
    public string? diyInteractions;
}
