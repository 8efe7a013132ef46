using System.Runtime.CompilerServices;
using Engine.Platform;

namespace Game.Tests.Places;

/// <summary>Every place of the game, through the hands of a child who tries everything.</summary>
public sealed class PlacesTests
{
    public static TheoryData<string> All => [.. Directory.GetFiles(Path.Combine(Content, "scenes"), "Serialized_*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];

    private static string Content => BuiltInContent.Folder ?? Path.Combine(Root(), "content");

    [Theory]
    [MemberData(nameof(All))]
    public void EverythingAnswersAndCanBeCarried(string place)
    {
        using var child = new CuriousChild(place, Content);
        child.OpenEverything();
        child.TapEverything();
        child.CarryEverything();
        Assert.True(child.Disappointments.Count == 0, string.Join("\n", child.Disappointments));
    }

    private static string Root([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../.."));
}
