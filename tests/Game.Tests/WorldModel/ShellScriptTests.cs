/*
 * Runs ShellScript against the real shell and checks the exit codes it hands back, the quoting of
 * its commands, and which warnings reach the TemporaryData. xUnit creates a new object for each
 * test, so the warnings start from nothing each time.
 */
using Engine.Tests.Storage;
using Game.WorldModel.Tools;

namespace Game.Tests.WorldModel;

public sealed class ShellScriptTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void A_command_with_quotes_and_spaces_reaches_the_shell_unchanged()
    {
        if (OperatingSystem.IsWindows()) return;
        var file = Path.Combine(data.Folder, "a 'b' \"c\".txt");

        // Replace turns each ' of the path into '\'', which closes the quoted text, adds an
        // escaped quote and opens it again. If the quotes around the two words got lost, the shell
        // would split them and the double space would vanish.
        Assert.Equal(0, ShellScript.ExecuteCmd($"""printf '%s' "two  words" > '{file.Replace("'", "'\\''")}'""")!.ExitCode);
        Assert.Equal("two  words", File.ReadAllText(file));
        Assert.Empty(data.Warnings);

        Assert.Equal(3, ShellScript.ExecuteCmd("echo lost >&2; exit 3")!.ExitCode);
        Assert.Equal(["lost\n"], data.Warnings);
    }

    [Theory]
    [InlineData("compile.rb")]
    [InlineData("../play")]
    public void Running_an_unknown_script_returns_null_and_logs_an_error(string name)
    {
        Assert.Null(ShellScript.Exec(name, "--download"));
        Assert.Single(data.Warnings);
    }
}
