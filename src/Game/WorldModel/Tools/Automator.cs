using Engine.Objects;

namespace Game.WorldModel.Tools;

/// <summary>Lets the makers fetch their tables of things and recipes anew, if this edition of the project is set up for it.</summary>
public sealed class Automator : Asset
{
    private const string Compiler = "compile.rb";

    [Setup] private bool shouldFetch;

    public void FetchData()
    {
        if (shouldFetch) ShellScript.Exec(Compiler, "--download");
    }
}
