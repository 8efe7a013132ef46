/*
 * Checks the dependencies between the folders of src/Game by matching text in the source files,
 * with docs/game.md as the authority on their order. Layers reads the folder names from that
 * document's table and reverses them, so a larger index means a higher layer. FindUpwardUses
 * lists, for one layer, the files that name a higher one, and the second test compares all of
 * these with Exceptions. The first test makes sure that no folder escapes this check by missing
 * from the table.
 */
using System.Text.RegularExpressions;
using Game.Tests.Behaviours;

namespace Game.Tests;

/// <summary>Tests that each folder of src/Game uses only those below it in the order of docs/game.md.</summary>
public sealed partial class LayerTests
{
    /// <summary>
    /// The files that use a higher folder, which one, and why. A good reason is better than a detour, but new exceptions should be rare.
    /// </summary>
    private static readonly Dictionary<(string File, string Layer), string> Exceptions = new()
    {
        [("GalleryClient/GalleryHost", "Gallery")] = "fills a new gallery with the game's own items",
        [("GalleryClient/UploadPermission", "Guided")] = "refers to a tutorial in TutorialManager's list",
        [("Kitchen/Collections/CollectionsListOverlay.Reading", "Guided")] = "refers to tutorials in TutorialManager's list",
        [("Kitchen/Rewards/CollectionRewardPopup", "Characters")] = "puts presents beside the characters, like all new items",
        [("Characters/CharacterPicker", "Picker")] = "its buttons are cells like those on the page of characters",
        [("Characters/Wardrobe/CharacterCustomizationMenu.Presets", "Picker")] = "its picker lists characters that players have just made",
        [("Places/CharacterSpawner", "Picker")] = "moves characters out of the page of characters and back",
        [("Places/CharacterSpawner", "Diy")] = "is notified of characters that players have just made",
        [("Places/Saving/GameFabricator.Objects", "Picker")] = "looks up which dressed characters were deleted",
        [("Diy/Imaging/ObjectCreator.Saved", "Gallery")] = "is notified of items downloaded from the gallery",
        [("Diy/People/PhotoCharacterCreator", "Gallery")] = "is notified of characters downloaded from the gallery",
        [("Diy/People/V3B", "Picker")] = "is notified when the player wants to photograph a character",
        [("UserScenes/RemoteScenesList", "Picker")] = "checks whether a downloaded character has the name of a dressed one",
        [("UserScenes/DIYSceneCoordinator", "Gallery")] = "is notified of houses downloaded from the gallery",
        [("Picker/Editing/CreateCharacterFromBase", "Gallery")] = "is notified of dressed characters downloaded from the gallery",
    };

    /// <summary>
    /// Static fields are initialized in textual order, so Root must stay before Game, and both
    /// before Layers.
    /// </summary>
    private static readonly string Root = Playroom.GetPath("../..");
    private static readonly string Game = Path.Combine(Root, "src/Game");

    /// <summary>The folders of src/Game, lowest first.</summary>
    private static readonly List<string> Layers =
    [
        .. LayerRow().Matches(File.ReadAllText(Path.Combine(Root, "docs/game.md"))).Select(static row => row.Groups[1].Value)
            .Where(static name => Directory.Exists(Path.Combine(Game, name))).Reverse()
    ];

    /// <summary>
    /// Both sides are sorted, so only the names have to agree, not the order. Layers skips rows
    /// that name no folder, so this finds folders without a row and rows listed twice.
    /// </summary>
    [Fact]
    public void Every_folder_of_the_game_is_listed_as_a_layer_in_the_documentation() =>
        Assert.Equal(Directory.GetDirectories(Game).Select(Path.GetFileName).Order(), Layers.Order());

    [Fact]
    public void No_folder_uses_a_higher_layer_without_a_listed_reason()
    {
        // A list, because it is used in both directions: for uses without an exception, and for
        // exceptions without a use.
        var upward = Layers.SelectMany(FindUpwardUses).ToList();
        var faults = upward.Except(Exceptions.Keys).Select(static use => $"{use.File} uses the higher layer {use.Layer}")
            .Concat(Exceptions.Keys.Except(upward).Select(static use => $"{use.File} no longer uses {use.Layer}: remove this exception"))
            .ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Yields one entry per file and layer: Places/CharacterSpawner.cs loses its last three
    /// characters and becomes Places/CharacterSpawner, listed once for Picker and once for Diy.
    /// Names that are no layer, such as System, get index -1 and so never count as higher. Lines
    /// that begin with // are skipped.
    /// </summary>
    private static IEnumerable<(string File, string Layer)> FindUpwardUses(string layer) =>
        from file in Directory.EnumerateFiles(Path.Combine(Game, layer), "*.cs", SearchOption.AllDirectories)
        from used in File.ReadLines(file).Where(static line => !line.TrimStart().StartsWith("//", StringComparison.Ordinal))
            .SelectMany(static line => Namespaces().Matches(line)).Select(static space => space.Groups[1].Value).Distinct()
        where Layers.IndexOf(used) > Layers.IndexOf(layer)
        select (Path.GetRelativePath(Game, file)[..^3].Replace('\\', '/'), used);

    /// <summary>
    /// Takes the first cell of a table row if it is a single word in backquotes; Multiline lets the
    /// pattern start at each line.
    /// </summary>
    [GeneratedRegex(@"^\| `(\w+)` \|", RegexOptions.Multiline)]
    private static partial Regex LayerRow();

    /// <summary>Matches a namespace, such as Game.Picker or Picker alone, in a using directive or before a class name.</summary>
    [GeneratedRegex(@"(?<![\w.""])(?:Game\.)?(\w+)[.;]")]
    private static partial Regex Namespaces();
}
