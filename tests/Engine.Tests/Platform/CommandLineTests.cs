using System.Numerics;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class CommandLineTests
{
    [Fact]
    public void A_restart_asks_for_the_same_game_once_more_from_a_later_step()
    {
        string[] arguments = ["--walk", "a.walk", "--size", "800x600", "--content", "b", "--content", "c", "game://place"];
        var once = CommandLine.From(3, arguments).ToArray();
        var twice = CommandLine.From(7, once).ToArray();
        var (first, last) = (CommandLine.Read(arguments), CommandLine.Read(twice));
        Assert.Equal(7, last.FirstStep);
        Assert.Equal(["b", "c"], last.Options.ContentFolders);
        Assert.Equal(first.Walk, last.Walk);
        Assert.Equal((new Vector2(800, 600), "game://place"), (last.Options.Size, last.Options.Link));
    }

    [Theory]
    [InlineData("--fly")]
    [InlineData("--walk")]
    [InlineData("--data", "")]
    [InlineData("--size", "800")]
    [InlineData("--size", "0x600")]
    public void Nonsense_is_refused(params string[] arguments) => Assert.Throws<FormatException>(() => CommandLine.Read(arguments));
}
