using Engine;
using Engine.Objects;
using Game.Kitchen;

namespace Game.WorldModel.Tooling;

/// <summary>Fetches the tables that content is compiled from.</summary>
public sealed class Automator : Asset
{
    private const string Compiler = "compiler.rb";

    [Setup] private bool shouldFetch;

    /// <summary>The book that the fetched recipes go into.</summary>
    [Setup] public RecipeBook? recipeBook { get; private set; }

    public void FetchData()
    {
        if (!shouldFetch) return;
        if (ShellScript.Exists(Compiler)) ShellScript.Run(ShellScript.Interpreter, [ShellScript.GetScriptByName(Compiler), "--download"]);
        else Log.Error($"There is no {ShellScript.GetScriptByName(Compiler)}");
    }
}
