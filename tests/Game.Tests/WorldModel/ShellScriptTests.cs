using Engine.Tests.Storage;
using Game.WorldModel.Tools;

namespace Game.Tests.WorldModel;

public sealed class ShellScriptTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void A_command_reaches_the_shell_as_it_was_written()
    {
        if (OperatingSystem.IsWindows()) return;
        var file = Path.Combine(data.Folder, "a 'b' \"c\".txt");

        Assert.Equal(0, ShellScript.ExecuteCmd($"""printf '%s' "two  words" > '{file.Replace("'", "'\\''")}'""")!.ExitCode);
        Assert.Equal("two  words", File.ReadAllText(file));
        Assert.Empty(data.Warnings);

        Assert.Equal(3, ShellScript.ExecuteCmd("echo lost >&2; exit 3")!.ExitCode);
        Assert.Equal(["lost\n"], data.Warnings);
    }

    [Theory]
    [InlineData("compile.rb")]
    [InlineData("../play")]
    public void A_script_that_is_not_there_is_missed_and_nothing_else_happens(string name)
    {
        Assert.Null(ShellScript.Exec(name, "--download"));
        Assert.Single(data.Warnings);
    }
}
