namespace Game.WorldModel.Tooling;

/// <summary>The folders in which content is made. Roots are places on the disk, paths begin at the project.</summary>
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
    public string SectionsRoot => $"{ResRoot}{sectionsDirname}/";
    public string ComponentsRoot => $"{ResRoot}{componentsDirname}/";
    public string SpritesPath => $"{ResPath}/{spritesDirname}";
    public string SectionsPath => $"{ResPath}/{sectionsDirname}";
    public string ComponentsPath => $"{ResPath}/{componentsDirname}";
    public string CharactersPath => $"{ResPath}/{charactersDirname}";

    public string PrefabsRoot => $"{ResourcesRoot}{prefabsDirname}/";
    public string CharactersRoot => $"{ResourcesRoot}{charactersDirname}/";
    public string PrefabsPath => $"{ResourcesPath}/{prefabsDirname}";
    public string AssetListsPath => $"{ResourcesPath}/{assetListsDirName}";
    public string RandomItemListPath => $"{ResourcesPath}/{randomItemListDirName}";
    public string RecipesAssetsPath => $"{ResourcesPath}/{recipesAssetDirName}";
    public string SnapChannelsAssetPath => $"{ResourcesPath}/{snapChannelsAssetDirName}";

    public string AssetListsRoot => $"{ResourcesRoot}/{assetListsDirName}";
    public string RecipesAssetsRoot => $"{ResourcesRoot}/{recipesAssetDirName}";
    public string SnapChannelsAssetRoot => $"{ResourcesRoot}/{snapChannelsAssetDirName}";

    public string DataPath => dataDirName;

    public string GetPrefabSectionRoot(string sectionName) => PrefabsRoot + sectionName;

    public string GetSectionRoot(string sectionName) => SectionsRoot + sectionName;
}
