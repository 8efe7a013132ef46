using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;

namespace Engine.Tests.Platform;

public sealed class OneGameTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Theory]
    [InlineData("brisklet://somewhere?Café/")]
    [InlineData(null)]
    public async Task ASecondStartHandsItsLinkToTheGameThatRuns(string? link)
    {
        using var first = OneGame.Enter(data.Folder)!;
        Assert.Null(OneGame.Enter(data.Folder));

        var ring = Task.Run(() => OneGame.Ring(data.Folder, link));
        var brought = first.TakeVisitor();
        for (; brought is null; brought = first.TakeVisitor()) await Task.Delay(1);

        Assert.Equal(link ?? "", brought);
        Assert.True(await ring);
        Assert.Null(first.TakeVisitor());
    }

    [Fact]
    public void ACrashKeepsNobodyOut()
    {
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(data.Folder, Settings.FolderName)).FullName, ".playing"), "");
        File.WriteAllText(Path.Combine(data.Folder, Settings.FolderName, ".visitor"), "a link that nobody took");

        using var game = OneGame.Enter(data.Folder);

        Assert.NotNull(game);
        for (var look = 0; look < 100; look++) Assert.Null(game.TakeVisitor());
    }
}
