using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.Diy.People;
using Game.Tests.Behaviours;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

/// <summary>Taps anything from the page of characters to the editing mat and back, and restarts the game in between.</summary>
public sealed class RandomPhotographyTests
{
    [Fact]
    public void Random_taps_and_a_restart_neither_lose_nor_duplicate_photographed_characters()
    {
        RandomGames.Play(few: 2, many: 60, seed =>
        {
            var random = new Random(seed);
            using var room = new Playroom("Serialized_Home", Playroom.GameContent);
            Begin(room);
            for (var round = 0; round < 3; round++)
            {
                PhotoStudio.Photograph((V3B.Preset)random.Next(3));
                room.Run(1);
                for (var move = 0; move < 60; move++) MakeRandomMove(room, random);
                var before = GetCharacterNames();
                room.Restart();
                var after = GetCharacterNames();
                var files = string.Join(", ", Directory.GetFiles(DataFolder.Resolve("SavedPictures")).Select(Path.GetFileName));
                Assert.True(
                    before.SequenceEqual(after),
                    $"Game {seed}, round {round}: {string.Join(", ", before)} became {string.Join(", ", after)}, with {files}");
                Assert.True(room.Problems.Count == 0, $"Game {seed}: {string.Join('\n', room.Problems)}");
            }
        });
    }

    private static void Begin(Playroom room)
    {
        PhotoStudio.Enter(room);
        foreach (var device in (string[])["Camera", "Pictures"])
            PhotoStudio.Show(device, "teddy.png", "person-small.png", "almost-nothing.png");
    }

    private static string[] GetCharacterNames() =>
    [
        .. DIYObjectLibrary.Instance!.GetTakenNamesFor(DiyObjectType.MultiCharacter).Order(StringComparer.Ordinal)
    ];

    private static void MakeRandomMove(Playroom room, Random random)
    {
        var buttons = Scenes.All<Button>().FindAll(IsOffered);
        if (IDialog.FindTopmost() is null) room.Play("tap Everybody");
        else if (random.Next(12) == 0) room.Press(Key.Escape);
        else if (buttons.Count > 0) Tap(room, buttons[random.Next(buttons.Count)]);
        room.Run(random.NextDouble());
    }

    /// <summary>Whether a button can be pressed and doesn't lead away from the screens for making characters.</summary>
    private static bool IsOffered(Button button) =>
        button is { IsUsable: true, IsActiveAndEnabled: true }
            && button.Path.Split('/')[0] is "PeopleEditor" or "Workshop" or "NewFriend" or "CameraOrAlbum" or "PeoplePage" or "Questions";

    private static void Tap(Playroom room, Button button)
    {
        var position = button.Object.Position.Flat();
        if (Camera.Main!.View.Contains(position)) room.Tap(position);
    }
}
