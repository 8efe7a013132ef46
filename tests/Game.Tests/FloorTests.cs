/*
 * Reads the folder order from docs/game.md and the source text of src/Game, and fails when a file
 * names a folder that stands above its own. Floors holds the folders lowest first, so a use points
 * upward when the used name has the greater index. One test keeps the table and the folders on
 * disk equal, so that the other can rely on Floors. That test compares what FindUpwardUses finds
 * with Exceptions in both directions, so a reason that is no longer needed fails too.
 */
using System.Text.RegularExpressions;
using Game.Tests.Behaviours;

namespace Game.Tests;

/// <summary>Tests that each folder of src/Game uses only those below it in the order of docs/game.md.</summary>
public sealed partial class FloorTests
{
    /// <summary>
    /// The files that use a higher folder, which one, and why. A good reason is better than a detour, but new exceptions should be rare.
    /// </summary>
    private static readonly Dictionary<(string File, string Floor), string> Exceptions = new()
    {
        [("Post/GalleryHost", "Gallery")] = "fills a new gallery with what the game itself gives",
        [("Post/UploadPermission", "Guided")] = "names a lesson of TutorialManager's list",
        [("Kitchen/Collections/CollectionsListOverlay.Reading", "Guided")] = "names lessons of TutorialManager's list",
        [("Kitchen/Rewards/CollectionRewardPopup", "Characters")] = "its presents arrive beside whoever is there, like everything new",
        [("Characters/CharacterPicker", "Picker")] = "its buttons are cells like those on the page of people",
        [("Characters/Wardrobe/CharacterCustomizationMenu.Presets", "Picker")] = "the picker beside its mirror offers whom players have just made",
        [("Places/CharacterSpawner", "Picker")] = "people come out of the page and slide back into it",
        [("Places/CharacterSpawner", "Diy")] = "hears of people whom players have just made",
        [("Places/Saving/GameFabricator.Objects", "Picker")] = "asks the file of dressed friends who was thrown away",
        [("Diy/Imaging/ObjectCreator.Saved", "Gallery")] = "hears of things that have come from the gallery",
        [("Diy/People/PhotoCharacterCreator", "Gallery")] = "hears of people who have come from the gallery",
        [("Diy/People/V3B", "Picker")] = "hears on the page of people that somebody shall be photographed",
        [("UserScenes/RemoteScenesList", "Picker")] = "asks the file of dressed friends whether one is called like somebody who arrives",
        [("UserScenes/DIYSceneCoordinator", "Gallery")] = "hears of houses that have come from the gallery",
        [("Picker/Editing/CreateCharacterFromBase", "Gallery")] = "hears of dressed friends who have come from the gallery",
    };

    /// <summary>
    /// Static fields are set in the order in which they stand here. Floors reads the table through
    /// Root and looks for folders through Game, so both must stay above it.
    /// </summary>
    private static readonly string Root = Playroom.Folder("../..");
    private static readonly string Game = Path.Combine(Root, "src/Game");

    /// <summary>The folders of src/Game, lowest first.</summary>
    private static readonly List<string> Floors = [.. Row().Matches(File.ReadAllText(Path.Combine(Root, "docs/game.md"))).Select(static row => row.Groups[1].Value).Where(static name => Directory.Exists(Path.Combine(Game, name))).Reverse()];

    /// <summary>
    /// Both sides are sorted, so this checks the names but not their order. A folder missing from
    /// the table fails, and so does one listed twice. A row without a folder goes unnoticed,
    /// because Floors has already dropped it.
    /// </summary>
    [Fact]
    public void Every_folder_of_the_game_is_listed_as_a_layer_in_the_documentation() => Assert.Equal(Directory.GetDirectories(Game).Select(Path.GetFileName).Order(), Floors.Order());

    [Fact]
    public void No_folder_uses_a_higher_layer_without_a_listed_reason()
    {
        // Made a list because it is used twice below, and each pass would otherwise read the
        // source files again.
        var upward = Floors.SelectMany(FindUpwardUses).ToList();
        var faults = upward.Except(Exceptions.Keys).Select(static use => $"{use.File} uses {use.Floor}, which stands above it")
            .Concat(Exceptions.Keys.Except(upward).Select(static use => $"{use.File} no longer uses {use.Floor}, and is no exception any more")).ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Names that are no folder have index -1 and so never count as higher. Each name counts once
    /// per file. The result is written like the keys of Exceptions: the path below src/Game,
    /// without ".cs" and with forward slashes, such as Post/GalleryHost.
    /// </summary>
    private static IEnumerable<(string File, string Floor)> FindUpwardUses(string floor) =>
        from file in Directory.EnumerateFiles(Path.Combine(Game, floor), "*.cs", SearchOption.AllDirectories)
        from used in File.ReadLines(file).Where(static line => !line.TrimStart().StartsWith("//", StringComparison.Ordinal)).SelectMany(static line => Spaces().Matches(line)).Select(static space => space.Groups[1].Value).Distinct()
        where Floors.IndexOf(used) > Floors.IndexOf(floor)
        select (Path.GetRelativePath(Game, file)[..^3].Replace('\\', '/'), used);

    /// <summary>
    /// Takes only table rows whose first cell is one word between backticks. Multiline lets ^ match
    /// at each line, not just at the start of the document.
    /// </summary>
    [GeneratedRegex(@"^\| `(\w+)` \|", RegexOptions.Multiline)]
    private static partial Regex Row();

    /// <summary>Matches a namespace, such as Game.Picker or Picker alone, in a using directive or before a class name.</summary>
    [GeneratedRegex(@"(?<![\w.""])(?:Game\.)?(\w+)[.;]")]
    private static partial Regex Spaces();
}
