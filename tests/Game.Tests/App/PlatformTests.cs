/*
 * Checks what depends on the platform or the version: which objects a scene enables, how the
 * version is shown and stored, and which service keys are chosen. The scene does most of the work
 * when it starts, so tests mainly read the outcome. The keys come from two assets that differ in
 * whether they ask for test accounts.
 */
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.Map.Starting;

namespace Game.Tests.App;

public sealed class PlatformTests : IDisposable
{
    /// <summary>
    /// One starts inactive and Other active, the opposite of what Android needs, so the result
    /// can't come about without the checker. The two labels get the version in different ways:
    /// Short as a whole text, Long through its {x} placeholder.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Check": {
            "VersionLogger": {},
            "PlatformChecker": { "enableIfAndroid": ["#One"], "enableIfIos": ["#Other"], "ifAndroid": ["#Called Activate"] },
            "#One": { "active": false }, "#Other": {}, "#Called": { "active": false }
          },
          "#Screen": {
            "#Short": { "Label": {}, "DisplayVersion": { "texts": ["#"] } },
            "#Long": { "Label": { "text": "Version {x}" }, "TextTemplate": {}, "VersionDisplay": { "versionTextTemplate": "#" } }
          }
        }
        """;

    /// <summary>
    /// Live leaves out shouldUseTestAccounts and so gets the normal keys "a" and "i". Trial sets it
    /// and gets "ta" and "ti" from otherwise equal entries.
    /// </summary>
    private const string Keys = """
        {
          "PlatformKeys": {
            "Live": { "serviceName": "stars", "androidKey": "a", "testAndroidKey": "ta", "iOSKey": "i", "testIOSKey": "ti" },
            "Trial": { "shouldUseTestAccounts": true, "androidKey": "a", "testAndroidKey": "ta", "iOSKey": "i", "testIOSKey": "ti" }
          }
        }
        """;

    private readonly SmallGame game = new(Scene, assets: Keys);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Desktops_use_the_content_for_Android()
    {
        // Scenes.Named returns null for inactive objects, so these three values tell which objects
        // are active. Called shows that the Android event ran too.
        Assert.Equal(
            (true, false, true), (Scenes.Named("One") is not null, Scenes.Named("Other") is not null, Scenes.Named("Called") is not null));
        // Running the checker again for the other platform has to switch One off as well as Other
        // on.
        game.Get<PlatformChecker>().Execute(isAndroid: false);
        Assert.Equal((false, true), (Scenes.Named("One") is not null, Scenes.Named("Other") is not null));
    }

    [Fact]
    public void The_version_is_displayed_and_stored()
    {
        // Read from the settings rather than written down here, so the test holds for any version
        // of three numbers. The labels have to agree with the stored text.
        var version = Settings.GetText("LastVersionOpened");
        Assert.Matches(@"^\d+\.\d+\.\d+$", version);
        Assert.Equal(($"v{version}", $"Version {version}"), (game.Get<Label>("Short").Text, game.Get<Label>("Long").Text));
    }

    [Theory]
    [InlineData("Live", "a", "i")]
    [InlineData("Trial", "ta", "ti")]
    public void Test_accounts_use_separate_platform_keys(string keys, string android, string ios) =>
        Assert.Equal((android, ios), (Assets.Get<PlatformKeys>(keys).GetAndroidKey(), Assets.Get<PlatformKeys>(keys).GetiOSKey()));
}
