/*
 * Checks how start arguments are parsed and how a restart's arguments are made from them.
 * Arguments go through GetRestartArguments and then back through Read, so the two must agree on
 * every option the test compares.
 */
using System.Numerics;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class CommandLineTests
{
    [Fact]
    public void Restart_arguments_keep_all_options_and_change_only_the_first_step()
    {
        string[] arguments = ["--walk", "a.walk", "--size", "800x600", "--content", "b", "--content", "c", "game://place"];

        // The output of the first call is the input of the second, so step 7 has to win over the 3
        // already in the list.
        var once = CommandLine.GetRestartArguments(3, arguments).ToArray();
        var twice = CommandLine.GetRestartArguments(7, once).ToArray();
        var first = CommandLine.Read(arguments);
        var last = CommandLine.Read(twice);

        Assert.Equal(7, last.FirstStep);
        Assert.Equal(["b", "c"], last.Options.ContentFolders);
        Assert.Equal(first.Walk, last.Walk);
        Assert.Equal((new Vector2(800, 600), "game://place"), (last.Options.Size, last.Options.Link));
    }

    /// <summary>
    /// A FormatException is expected for an unknown option, a missing or empty value, a size
    /// without a height, and a width of zero.
    /// </summary>
    [Theory]
    [InlineData("--fly")]
    [InlineData("--walk")]
    [InlineData("--data", "")]
    [InlineData("--size", "800")]
    [InlineData("--size", "0x600")]
    public void Invalid_arguments_are_refused(params string[] arguments) =>
        Assert.Throws<FormatException>(() => CommandLine.Read(arguments));
}
