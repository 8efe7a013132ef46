using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.App.Touch;
using Game.Diy.Imaging;
using Game.Tests.Behaviours;

namespace Game.Tests.Diy;

/// <summary>
/// Presses anything at any moment while making and editing toys and characters, and ends the
/// game in between. Afterwards the room must be playable, and each toy have its pictures.
/// </summary>
public sealed class RandomToyMakingTests : IDisposable
{
    private const int Moves = 600;
    private const int MovesBetweenChecks = 20;
    private const string House = "Serialized_DIY_House_EmptyHouse";

    /// <summary>The beginnings of the screens' paths, topmost first.</summary>
    private static readonly string[] Screens =
    [
        "Workshop/", "Questions/", "DressingRoom/", "PeopleEditor/", "ThingEditor/", "OneThing/", "CreateScreen/", "Placing/",
        "Interface/Create", "ThingCatalogue/Panel/Close"
    ];

    private readonly string folder = Directory.CreateTempSubdirectory("maker_").FullName;
    private string data = ""; // each game has its own folder
    private int pictureCount;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Random_presses_and_restarts_leave_no_toy_without_pictures_and_no_screen_open()
    {
        RandomGames.Play(few: 1, many: 60, PlayOnce);
        Assert.True(RandomGames.IsSingleGame || pictureCount > 4, $"Only {pictureCount} pictures were made");
    }

    private void PlayOnce(int seed)
    {
        var random = new Random(seed);
        var moves = new List<string>();
        data = Path.Combine(folder, $"{seed}");
        foreach (var device in (string[])["Camera", "Pictures"]) PhotoStudio.ShowIn(data, device, "teddy.png", "toy-car.png");
        File.WriteAllText(Path.Combine(data, "Devices", "Pictures", "story.png"), "Once upon a time");
        var room = Begin();
        try
        {
            for (var move = 1; move <= Moves; move++)
            {
                moves.Add(MakeRandomMove(room, random));
                room.Run(random.NextDouble() * 0.8);
                if (Scenes.IsChanging || Scenes.Active.Name != House) // Esc leaves the house when no page is open
                {
                    room.Dispose();
                    room = Begin();
                }
                if (move % MovesBetweenChecks != 0) continue;
                room.Release();
                room.Run(0.1);
                for (var closed = 0; IDialog.FindTopmost() is { } dialog && closed < 20; closed++)
                {
                    dialog.Close();
                    room.Run(1);
                }
                room.Run(2);
                if (Scenes.IsChanging || Scenes.Active.Name != House) continue;
                var lastMoves = moves.TakeLast(MovesBetweenChecks + 5);
                Assert.True(
                    FindFault() is null, $"Game {seed}, move {move}: {FindFault()}\nafter {string.Join("\n      ", lastMoves)}");
                Assert.Empty(room.Problems);
                if (random.Next(3) > 0) continue;
                if (random.Next(2) == 0) room.Quit();
                room.Dispose(); // a crash, unless the game was quit before
                room = Begin();
            }
        }
        finally { room.Dispose(); }
        pictureCount += CountPictures();
    }

    private Playroom Begin()
    {
        var room = new Playroom(new GameOptions { Scene = House, ContentFolders = [Playroom.GameContent], DataFolder = data });
        room.WaitForRoom();
        return room;
    }

    private string? FindFault()
    {
        if (Foreground.IsTaken || Camera.CoveringScreens.Any) return "a screen lies over the room";
        if (InputHandler.Instance is not { EnableInputs: true }) return "the world can't be touched";
        var pictures = CountPictures();
        var toys = Scenes.All<ObjectCreator>().Sum(static maker => maker.OwnItems.Count);
        return pictures == 2 * toys ? null : $"{toys} toys have {pictures} pictures";
    }

    /// <summary>Counts the pictures of toys. Those of characters are left out, since they have more than two.</summary>
    private int CountPictures()
    {
        var pictureFolder = Path.Combine(data, "SavedPictures");
        return Directory.Exists(pictureFolder)
            ? Directory.GetFiles(pictureFolder).Count(static file => !Path.GetFileName(file).StartsWith("Multi", StringComparison.Ordinal))
            : 0;
    }

    private static string MakeRandomMove(Playroom room, Random random)
    {
        if (random.Next(10) == 0)
        {
            room.Press(Key.Escape);
            return "Esc";
        }
        var all = TouchTargets.FindControls().FindAll(static control => Camera.Main!.View.Contains(TouchTargets.GetMiddle(control.Object)));
        var controls = Screens.Select(screen => all.FindAll(control => control.Path.StartsWith(screen, StringComparison.Ordinal)))
            .FirstOrDefault(static found => found.Count > 0) ?? [];
        if (controls.Count == 0) return "";
        var chosen = controls[random.Next(controls.Count)];
        var pixel = Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(chosen.Object));
        room.Press(pixel);
        room.Run(0.05);
        if (chosen is Slider)
        {
            room.MoveTo(pixel + new Vector2(random.Next(-100, 100), 0));
            room.Run(0.05);
        }
        room.Release();
        room.RunFrame();
        return chosen.Path;
    }
}
