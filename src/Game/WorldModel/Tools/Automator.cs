using Engine.Objects;

namespace Game.WorldModel.Tools;

/// <summary>Downloads the developers' tables of items and recipes, if this edition of the project is set up for it.</summary>
public sealed class Automator : Asset
{
    private const string Compiler = "compile.rb";

    [Setup] private bool shouldFetch;

    public void FetchData()
    {
        if (shouldFetch) ShellScript.Exec(Compiler, "--download");
    }
}
