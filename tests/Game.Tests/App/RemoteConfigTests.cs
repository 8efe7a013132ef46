/*
 * Checks how remotely configured values pick a variant of a scene, and when callers learn that
 * these values are ready. The theory leaves a configuration file in the data folder, restarts the
 * game and looks at which object was activated. The other test swaps in a service whose fetch and
 * activation finish on command, and runs a few frames after each step so that the fetcher can
 * react.
 */
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;

namespace Game.Tests.App;

public sealed class RemoteConfigTests : IDisposable
{
    /// <summary>
    /// With "menu" at "a" object A is activated, with "b" object B. Both start inactive, so
    /// whichever is found later was switched on by the test's events.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Services": { "RemoteConfigFetcher": {} },
          "#Test": {
            "ABTest": {
              "parameterName": "menu", "defaultValue": "b",
              "valueToEventsList": [{ "value": "a", "events": ["#A Activate"] }, { "value": "b", "events": ["#B Activate"] }]
            },
            "#A": { "active": false }, "#B": { "active": false }
          }
        }
        """;

    private readonly SmallGame game = new(Scene);

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("""{ "menu": "a" }""", "A")]
    [InlineData("""{ "menu": "a " }""", "")] // values have to match exactly
    [InlineData("""{ "menu": "  " }""", "B")]
    [InlineData("""{ "other": "a" }""", "B")]
    [InlineData("{ \"menu\": ", "B")] // damaged
    [InlineData(null, "B")]
    public void The_remote_configuration_selects_a_variant_or_else_the_default(string? file, string expected)
    {
        if (file is not null) File.WriteAllText(DataFolder.Resolve(ConfigurationFile.FileName), file);
        // The game already started when the field was created, so it has to start again to read
        // the file.
        game.Restart();
        game.RunFrames(5);
        // An inactive object isn't found by name, so the joined letters tell which variants are
        // on.
        Assert.Equal(expected, string.Concat(new[] { "A", "B" }.Where(static name => Scenes.Named(name) is not null)));
    }

    [Fact]
    public void Callers_are_notified_once_the_remote_values_are_active_or_unavailable()
    {
        game.RunFrames(5);
        var configuration = new SlowConfiguration();
        // The new fetcher hasn't been initialized yet, so the slow service can still be put in
        // place before the first fetch.
        var fetcher = CreateFetcher();
        var notifications = 0;
        ExternalServices.Configuration = configuration;
        fetcher.Initialize(() => notifications++);
        game.RunFrames(2);
        fetcher.Initialize(() => notifications++);
        Assert.Equal((0, false), (notifications, fetcher.HasInitialized));
        configuration.Fetched.Complete(new IOException("no network"));
        game.RunFrames(2);
        Assert.Equal((2, false), (notifications, fetcher.HasInitialized)); // the values of the last start are used instead

        // The first answer has already ended in failure, so another fetch needs a new one.
        configuration.Fetched = new();
        fetcher.Initialize(() => notifications++);
        configuration.Fetched.Complete();
        game.RunFrames(2);
        fetcher.Initialize(() => notifications++); // fetched, but not activated yet
        Assert.Equal(2, notifications);
        configuration.Activated.Complete();
        game.RunFrames(2);
        // Callers stay registered after a failure: the two that were told of it are called again
        // together with the two new ones, so 2 + 4 = 6.
        Assert.Equal((6, true), (notifications, fetcher.HasInitialized));
        // No frame runs before the next check: once the values are active, a caller is notified
        // within the call itself.
        fetcher.Initialize(() => notifications++);
        Assert.Equal(7, notifications);
    }

    private RemoteConfigFetcher CreateFetcher()
    {
        RemoteConfigFetcher.Instance!.Object.Destroy();
        game.RunFrames();
        return new SceneObject("Fetcher").Add<RemoteConfigFetcher>();
    }

    private sealed class SlowConfiguration : IRemoteConfiguration
    {
        public Answer Fetched { get; set; } = new();

        public Answer Activated { get; } = new();

        public Load Fetch(bool isFresh) => Fetched;

        public Load Activate() => Activated;

        public string GetText(string key) => "";
    }

    private sealed class Answer : Load
    {
        public void Complete(Exception? failure = null) => Finish(failure);
    }
}
