/*
 * Checks the area that advertises other games: which tiles it shows, how they fit the screen, and
 * how a downloaded area takes the place of the built-in one. The content is written here as JSON,
 * Templates for the parts and Scene for the screen that uses them. Start builds a SmallGame from
 * both and puts in a network that succeeds at once, so a test calls it before anything else.
 * Downloads are then started by hand with MoreGamesRemoteInitializer.Download, followed by a few
 * frames.
 */
using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Map.GrownUps;
using Game.Tests.App;
using Game.UserScenes;

namespace Game.Tests.Map;

public sealed class MoreGamesTests : IDisposable
{
    /// <summary>
    /// Sizes differ for each shape (cells 1, 2, 3 and widths 10, 20, 30), so a result tells which
    /// shape was chosen. Game b is both the second large tile and a small one, to test that it
    /// isn't shown twice. Start replaces FEATURED with the game on the first large tile. NewerArea
    /// has the same content as the built-in area, and only its name tells them apart.
    /// </summary>
    private const string Templates = """
        "area": {
          "Trellum.UI.Overlay": { "root": "#Paper" },
          "MoreGamesOverlay": {
            "primaryFeatureOverlay": "#Large", "secondaryFeatureOverlay": "#Other", "moreButtonsParent": "#Games",
            "cellSizeLong": [1, 1], "cellSizeShort": [2, 2], "cellSize169": [3, 3],
            "primaryLongAspectRatio": "#Large/Long", "primaryShortAspectRatio": "#Large/Short", "primaryAspectRatio169": "#Large/Usual",
            "secondaryLongAspectRatio": "#Other/Long", "secondaryShortAspectRatio": "#Other/Short",
            "secondaryAspectRatio169": "#Other/Usual"
          },
          "#Paper": {
            "active": false, "size": [900, 900], "Image": {},
            "#Large": { "extends": "large", "BundleID": { "androidBundleID": "FEATURED" } },
            "#Other": { "extends": "large", "BundleID": { "androidBundleID": "b" } },
            "#Games": {
              "Grid": {},
              "#A": { "extends": "game", "BundleID": { "gameName": "First", "androidBundleID": "a" } },
              "#B": { "extends": "game", "BundleID": { "androidBundleID": "b" } },
              "#Own": { "extends": "game", "BundleID": { "androidBundleID": "com.brisklet.vessasworld" } },
              "#Nameless": { "extends": "game", "BundleID": {} }
            }
          }
        },
        "large": {
          "size": [5, 5], "MoreGamesFeatureOverlay": {},
          "#Long": { "size": [10, 1] }, "#Short": { "size": [20, 1] }, "#Usual": { "size": [30, 1] }
        },
        "game": {
          "extends": "button", "Hyperlink": { "url": "https://games.example/one" },
          "Button": { "onClick": [{ "do": "MoreGamesOverlay.OnButtonPress", "with": "#" }] }
        },
        "NewerArea": { "extends": "area" }
        """;

    /// <summary>
    /// The area called Shipped is the one in place at first, and NewerArea the one to be
    /// downloaded. With autoConfirm the age gate closes after the last digit, without a tap on
    /// Confirm.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Services": { "PlatformServicesInit": {} },
          "#Screen": {
            "MoreGamesHelper": { "moreGamesButton": "#Open", "ageVerifier": "#Gate" },
            "MoreGamesRemoteInitializer": { "moreGamesParent": "#Place", "moreGamesOverlay": "#Shipped", "moreGamesDataRef": "NewerArea" },
            "#Open": { "extends": "button", "at": [800, 0] },
            "#Place": { "size": [900, 900], "#Shipped": { "extends": "area" } },
            "#Gate": {
              "Trellum.UI.Overlay": { "root": "#Sheet" },
              "AgeVerifier": {
                "onAgeVerificationSuccessfulEvent": ["UI.Overlay.Dismiss"], "yearText": [],
                "confirmButton": "#Confirm", "errorText": "#Error", "autoConfirm": true
              },
              "#Sheet": { "active": false, "#Error": { "Label": {} }, "#Confirm": { "extends": "button" } }
            }
          }
        }
        """;

    /// <summary>
    /// Set by Start. Dispose relies on it, so each test has to call Start.
    /// </summary>
    private SmallGame game = null!;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The widths over a height of 1080 give the ratios 2, 1.78 (16:9) and 1.33.
    /// </summary>
    [Theory]
    [InlineData(2160, "Long", 1, 10)]
    [InlineData(1920, "Usual", 3, 30)]
    [InlineData(1440, "Short", 2, 20)]
    public void Tiles_fit_the_shape_of_the_screen(int screenWidth, string shape, int cellSize, int tileWidth)
    {
        Start(size: new Vector2(screenWidth, 1080));
        var large = game.Get<MoreGamesFeatureOverlay>("Large").Object;
        // Comparing the whole list of active children also proves that the other two shapes are
        // hidden.
        Assert.Equal([shape], large.Children.Where(static area => area.Active).Select(static area => area.Name));
        Assert.Equal((new Vector2(cellSize), new Vector2(tileWidth, 1)), (game.Get<Grid>("Games").Cell, Frame.Of(large).Size));
    }

    /// <summary>
    /// In the first case the large tile shows a, so the small tile A is hidden and B stays. In the
    /// second the featured game is the running one, so the other large tile with b steps in, and
    /// now B is hidden and A stays. A tile without a bundle ID matches no other game and remains in
    /// both cases.
    /// </summary>
    [Theory]
    [InlineData("a", "Large", "B,Nameless")]
    [InlineData("com.brisklet.vessasworld", "Other", "A,Nameless")] // the game never advertises itself
    public void Other_games_are_shown_only_once_and_the_running_game_never(string featured, string large, string small)
    {
        Start(featured);
        Assert.Equal([large], new[] { "Large", "Other" }.Where(name => game.Get<MoreGamesFeatureOverlay>(name).Object.Active));
        Assert.Equal(
            small,
            string.Join(',', game.Get<Grid>("Games").Object.Children.Where(static tile => tile.Active).Select(static tile => tile.Name)));
    }

    [Fact]
    public void A_newer_games_area_replaces_the_old_one_after_the_age_gate_closes()
    {
        // No small tile has this ID, so A isn't hidden as a duplicate and can be tapped.
        Start("none");
        game.Play("tap Open");
        game.Get<MoreGamesRemoteInitializer>().Download();
        game.RunFrames(5);
        // The download is done, but the area is open, and replacing it now would take it away
        // under the player's finger.
        Assert.NotNull(Scenes.Named("Shipped"));
        game.Play("tap A");
        // The digits make up the year 1980 and go straight to the verifier.
        foreach (var digit in new[] { 1, 9, 8, 0 }) game.Get<AgeVerifier>().OnNumberEntered(digit);
        game.Run(0.4);
        Assert.NotNull(Scenes.Named("Shipped")); // the player is still at the age gate
        // 0.9 seconds after the last digit the gate has closed, and only then may the areas be
        // swapped.
        game.Run(0.5);
        Assert.Equal((true, true), (Scenes.Named("Shipped") is null, Scenes.Named("NewerArea") is not null));
        Assert.Equal(["more_games_opened", "more_games_link_pressed link_name=\"First\""], Reports.Events);
        // The button has to open the new area, so its link to the old one must have been replaced
        // as well.
        game.Play("tap Open, expect visible NewerArea/Paper");
    }

    [Fact]
    public void Without_a_catalogue_the_built_in_games_area_stays()
    {
        Start();
        // Has to come after Start, which sets the network that always succeeds.
        AddressableDownloader.Network = new HttpContentNetwork();
        game.Get<MoreGamesRemoteInitializer>().Download();
        game.RunFrames(5);
        Assert.NotNull(Scenes.Named("Shipped"));
        Assert.Empty(game.Problems);
    }

    private void Start(string featured = "a", Vector2? size = null)
    {
        // The network is static and would otherwise carry over from another test, so it is set for
        // each game.
        game = new SmallGame(Scene, Templates.Replace("FEATURED", featured), size: size);
        AddressableDownloader.Network = new SucceedingNetwork();
    }

    /// <summary>A network on which every request succeeds.</summary>
    private sealed class SucceedingNetwork : IContentNetwork
    {
        /// <summary>
        /// Each load is finished when it is returned, so no test has to wait for real time to pass.
        /// </summary>
        public Load<byte[]> Fetch(string address) => Loads.FromResult<byte[]>([]);

        public Load LoadCatalogue(string address) => Loads.FromResult(address);

        /// <summary>
        /// Zero bytes means that there is nothing left to fetch.
        /// </summary>
        public Load<long> FindDownloadSize(string key) => Loads.FromResult(0L);

        public Load Download(string key, CancellationToken cancellation) => Loads.FromResult(key);

        public void ClearCache(string key) { }
    }
}
