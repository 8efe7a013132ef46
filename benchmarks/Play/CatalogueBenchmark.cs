using System.Numerics;
using System.Text.RegularExpressions;
using BenchmarkDotNet.Attributes;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game;
using Game.Picker;

namespace Benchmarks.Play;

/// <summary>Shows all items of the game in one list of the catalogue. Needs a display.</summary>
[MemoryDiagnoser]
[SimpleJob(warmupCount: 5, iterationCount: 10)] // the times of frames drawn in software always vary a little
public partial class CatalogueBenchmark
{
    private string folder = "";
    private HeadlessGame game = null!;
    private GameWindow window = null!;
    private ObjectPickerRoomButton fullListTab = null!;
    private ObjectPickerRoomButton emptyListTab = null!;
    private ScrollView list = null!;
    private float scrollPosition;

    [GlobalSetup]
    public void SetUp()
    {
        folder = Directory.CreateTempSubdirectory("catalogue").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "assets"));
        File.WriteAllText(
            Path.Combine(folder, "assets", "catalogue.json"),
            PutAllIntoOneList(File.ReadAllText(Repository.Find("content/assets/catalogue.json"))));
        game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [folder, Repository.Find("build/content")] });
        window = new GameWindow("Catalogue", new Vector2(1280, 720));
        game.Play("scene Serialized_DIY_House_EmptyHouse, wait 1, key Escape, wait 1, tap Things, wait 2");
        fullListTab = Scenes.Named("Food")!.Get<ObjectPickerRoomButton>()!;
        emptyListTab = Scenes.All<ObjectPickerRoomButton>(inactiveToo: true).First(kind => kind != fullListTab);
        list = Scenes.All<DIYSpawnButton>()[0].FindAbove<ScrollView>()!;
        window.Draw();
        var bytesBefore = Renderer.TextureBytes;
        for (var i = 0; i < 200; i++) Scroll();
        Console.WriteLine(
            $"// {Scenes.All<DIYSpawnButton>().Count} cells; showing all of them needs "
            + $"{(Renderer.TextureBytes - bytesBefore) >> 20} MB more for textures");
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        window.Dispose();
        game.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Measures the time from the tap until the first row is on the screen.</summary>
    [Benchmark]
    public void ShowList()
    {
        emptyListTab.OnClick();
        fullListTab.OnClick();
        game.RunFrame(); // the previous list is destroyed at the end of the frame
        window.Draw();
    }

    /// <summary>Draws a frame in which a finger scrolls the list by half a row.</summary>
    [Benchmark]
    public void Scroll()
    {
        scrollPosition = (scrollPosition + 0.005f) % 1;
        list.NormalizedPosition = new Vector2(0, scrollPosition);
        game.RunFrame();
        window.Draw();
    }

    private static string PutAllIntoOneList(string catalogue) =>
        RoomAndType().Replace(catalogue, "\"room\": \"Kitchen\", \"roomType\": \"Food\"")
            .Replace(
                "\"premadeObjectsRefs\": [\"Furnishing\"]",
                "\"premadeObjectsRefs\": [\"Furnishing\", \"GardenThings\", \"PartyThings\", \"PlayroomThings\"]");

    [GeneratedRegex("\"room\": \"\\w+\", \"roomType\": \"\\w+\"")]
    private static partial Regex RoomAndType();
}
