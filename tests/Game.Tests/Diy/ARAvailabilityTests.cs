/*
 * Checks which child of a screen becomes visible before and after a fake device reports whether it
 * supports AR. The scene is written as JSON into a temporary content folder, which Dispose
 * deletes. TakeVisibleName hides the child it returns, so the next call sees only what has been
 * activated since.
 */
using Engine.Objects;
using Engine.Platform;
using Game.Diy.AugmentedReality;

namespace Game.Tests.Diy;

public sealed class ARAvailabilityTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("screen").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>A screen opened before the device has answered is usable at once, and changes at most once afterwards.</summary>
    [Theory]
    [InlineData(ARState.Unsupported, "No")]
    [InlineData(ARState.Ready, "Yes")]
    public void A_screen_is_shown_without_AR_until_the_device_reports_AR_support(ARState answer, string expected)
    {
        Directory.CreateDirectory(Path.Combine(folder, "scenes"));
        File.WriteAllText(Path.Combine(folder, "scenes", "Screen.json"), """
            {
              "#Screen": {
                "active": false, "ARAvailabilityCheck": { "onSupported": ["#Yes Activate"], "onUnsupported": ["#No Activate"] },
                "#Yes": { "active": false }, "#No": { "active": false }
              }
            }
            """);
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Screen", ContentFolders = [folder] });
        game.RunFrame();
        var device = new FakeArDevice(ARState.CheckingAvailability);
        ARAvailabilityInitializer.Service = device;
        var screen = Scenes.Active.Roots.First(static item => item.Name == "Screen");
        // The JSON leaves the screen inactive so that the undecided device is in place before the
        // screen is shown.
        screen.Active = true;
        Assert.Equal("No", TakeVisibleName(screen));
        device.ReportState(answer);
        // A second answer must not change the screen again: after Ready, activating No as well
        // would leave two visible children, and Single would throw.
        device.ReportState(ARState.Unsupported);
        Assert.Equal(expected, TakeVisibleName(screen));
    }

    /// <summary>Returns the name of the only visible child, and hides the child.</summary>
    private static string TakeVisibleName(SceneObject screen)
    {
        var visible = screen.Children.Single(static child => child.Active);
        visible.Active = false;
        return visible.Name;
    }
}
