namespace Game.WorldModel.Tools;

/// <summary>Locations of the developers' tables and pictures. Roots are folders on the disk, paths begin at the project's folder.</summary>
public sealed class AutomatorContext(string projectRoot)
{
    private const string resourcesDirname = "BuiltIn";
    private const string resDirname = "Res";
    private const string spritesDirname = "Sprites";
    private const string sectionsDirname = "Sections";
    private const string prefabsDirname = "Prefabs";
    private const string charactersDirname = "Characters/InGame";
    private const string componentsDirname = "Components";
    private const string dataDirName = "Data";
    private const string assetListsDirName = "AssetLists";
    private const string randomItemListDirName = "RandomItemLists";
    private const string recipesAssetDirName = "Recipes";
    private const string snapChannelsAssetDirName = "SnapChannelLists";

    public string ProjectRoot => projectRoot;

    public string ResourcesRoot => $"{projectRoot}/{resourcesDirname}/";
    public string ResourcesPath => $"Content/{resourcesDirname}";
    public string ResRoot => $"{projectRoot}/{resDirname}/";
    public string ResPath => $"Content/{resDirname}";

    public string SpritesRoot => $"{ResRoot}{spritesDirname}/";
    public string SpritesPath => $"{ResPath}/{spritesDirname}";
    public string SectionsRoot => $"{ResRoot}{sectionsDirname}/";
    public string SectionsPath => $"{ResPath}/{sectionsDirname}";
    public string ComponentsRoot => $"{ResRoot}{componentsDirname}/";
    public string ComponentsPath => $"{ResPath}/{componentsDirname}";

    public string PrefabsRoot => $"{ResourcesRoot}{prefabsDirname}/";
    public string PrefabsPath => $"{ResourcesPath}/{prefabsDirname}";
    public string CharactersRoot => $"{ResourcesRoot}{charactersDirname}/";
    public string CharactersPath => $"{ResPath}/{charactersDirname}";

    public string AssetListsRoot => $"{ResourcesRoot}/{assetListsDirName}";
    public string AssetListsPath => $"{ResourcesPath}/{assetListsDirName}";
    public string RandomItemListPath => $"{ResourcesPath}/{randomItemListDirName}";
    public string RecipesAssetsRoot => $"{ResourcesRoot}/{recipesAssetDirName}";
    public string RecipesAssetsPath => $"{ResourcesPath}/{recipesAssetDirName}";
    public string SnapChannelsAssetRoot => $"{ResourcesRoot}/{snapChannelsAssetDirName}";
    public string SnapChannelsAssetPath => $"{ResourcesPath}/{snapChannelsAssetDirName}";
    public string DataPath => dataDirName;

    public string GetPrefabSectionRoot(string section) => PrefabsRoot + section;

    public string GetSectionRoot(string section) => SectionsRoot + section;
}
