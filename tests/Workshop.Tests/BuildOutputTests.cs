/*
 * Checks which files BuildOutput makes, keeps and deletes in a temporary folder. The Build helper
 * hands each source to Make, calls Finish, and returns the names whose callback ran, so a file
 * that is up to date is missing from the list. Each build uses a new BuildOutput, so what it knows
 * of earlier builds can't come from the object.
 */
namespace Workshop.Tests;

public sealed class BuildOutputTests : IDisposable
{
    private readonly Folder folder = new();

    private string Target => Path.Combine(folder.Path, "built");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Only_changed_or_missing_files_are_built_again()
    {
        var cup = folder.Write("cup", "1");
        var pot = folder.Write("pot", "1");
        Assert.Equal(["cup", "pot"], Build(cup, pot));
        Assert.Empty(Build(cup, pot));

        // The length and the time stay the same, so only the bytes show the change.
        var time = File.GetLastWriteTimeUtc(cup);
        File.WriteAllText(cup, "2");
        File.SetLastWriteTimeUtc(cup, time);
        Assert.Equal(["cup"], Build(cup, pot));

        File.Delete(Path.Combine(Target, "pot"));
        Assert.Equal(["pot"], Build(cup, pot));
    }

    [Fact]
    public void Built_files_without_a_source_are_deleted_and_other_files_stay()
    {
        var cup = folder.Write("cup", "1");
        var pot = folder.Write("pot", "1");
        Build(cup, pot);
        // This file is put into the target by hand and no build made it, so it has to stay, while
        // the pot from the build before has to go. The exact list also shows that BuildOutput
        // leaves no file of its own directly in the target.
        folder.Write("built/mine", "!");
        Build(cup);
        Assert.Equal(["cup", "mine"], Directory.GetFiles(Target).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void A_failed_build_keeps_the_old_file_and_is_tried_again()
    {
        var cup = folder.Write("cup", "1");
        Build(cup);
        File.WriteAllText(cup, "broken");
        var output = new BuildOutput(Target);
        output.Make("cup", [cup], target =>
        {
            // One byte is written before the failure, so a build that wrote straight into the old
            // file would damage it.
            target.WriteByte(0);
            throw new FormatException("broken");
        });
        output.Finish();

        Assert.Equal(1, output.FailedCount);
        Assert.Equal("1", File.ReadAllText(Path.Combine(Target, "cup")));
        // The source hasn't changed since the failed build, so it is built here only if a failure
        // isn't remembered as done.
        Assert.Equal(["cup"], Build(cup));
    }

    private List<string> Build(params string[] sources)
    {
        var made = new List<string>();
        var output = new BuildOutput(Target);
        foreach (var source in sources)
        {
            var name = Path.GetFileName(source);
            output.Make(name, [source], target =>
            {
                made.Add(name);
                target.Write(File.ReadAllBytes(source));
            });
        }
        output.Finish();
        return made;
    }
}
