/*
 * Plays long random games with the catalogue and looks for broken rules in between. RandomGames
 * calls PlayOnce with a seed, and PlayOnce strings together moves chosen by MakeMove, each of
 * which returns a short text for the log. After each block of moves the finger is lifted, open
 * dialogs are closed and the world gets time to settle. Only then does FindFault compare
 * characters, items and cells, because in the middle of a move many of its rules don't hold. A
 * fault is reported with the seed, the move and the latest log entries.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Touch;
using Game.Characters;
using Game.Diy.People;
using Game.Picker;
using Game.Picker.People;
using Game.Places;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Picker;

/// <summary>
/// Drags characters and items out of the catalogue and back, scrolls, taps twice, and changes places in between. Afterwards no item
/// may be held by a finger that was lifted, no character may be missing or there twice, and every cell must be correct.
/// </summary>
public sealed class RandomPickerTests
{
    /// <summary>
    /// With a check after every 20 moves, 300 moves give 15 checks per game.
    /// </summary>
    private const int Moves = 300;
    private const int MovesBetweenChecks = 20;

    private static readonly string[] Places = ["Serialized_Home", "Serialized_Bedroom", "Serialized_DIY_House_EmptyHouse"];

    [Fact]
    public void Random_dragging_neither_loses_nor_duplicates_characters_and_keeps_cells_correct() =>
        RandomGames.Play(few: 2, many: 100, PlayOnce);

    private static void PlayOnce(int seed)
    {
        // All choices of a game come from this one generator, so a reported seed gives the same
        // sequence of random numbers again. An additional call to it anywhere shifts all choices
        // that follow.
        var random = new Random(seed);
        var moves = new List<string>();
        using var room = new Playroom("Serialized_Home", Playroom.GameContent);
        room.WaitForRoom();
        // Things made by players can also be changed, renamed and deleted.
        foreach (var size in Enum.GetValues<V3B.Preset>()) PhotoStudio.Photograph(size);
        // The picture needs one pixel for each position, and 60 × 60 makes 3600. Each type is made
        // once and named after itself.
        foreach (var type in (DiyObjectType[])[DiyObjectType.Draggable, DiyObjectType.Edible])
            ToyMaking.Make(Picture.FromPixels(60, 60, new Pixel[3600]), $"{type}", type);
        room.Run(2);
        for (var move = 1; move <= Moves; move++)
        {
            moves.Add(MakeMove(room, random));
            room.Run(random.NextDouble() * 0.4);
            if (move % MovesBetweenChecks != 0) continue;
            // PressCell may leave the finger down, and an item that is still held would count as a
            // fault.
            room.Release();
            room.Run(0.1);
            // Closing one dialog may uncover another, so the topmost is looked up anew until none
            // is left.
            while (IDialog.FindTopmost() is { } dialog)
            {
                dialog.Close();
                room.Run(0.5);
            }
            // Items let go by the release need time to land, since FindFault also objects to items
            // that are still falling.
            room.Run(2);
            if (Scenes.First<GameLogic>() is null) continue; // on the map
            // The message is built even if the check passes, so FindFault runs more than once per
            // check and must not change anything in the world. The log shows 25 moves, five of
            // them from before the previous check.
            Assert.True(FindFault() is null, $"""
                Game {seed}, move {move}, in {Scenes.Active}: {FindFault()}
                after {string.Join("\n      ", moves.TakeLast(MovesBetweenChecks + 5))}
                """);
        }
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// Returns a description of the first broken rule, or null if all hold. It expects a place with
    /// a catalogue, no finger on the screen and no open dialog, which PlayOnce ensures before.
    /// </summary>
    private static string? FindFault()
    {
        if (InputHandler.Instance is not { EnableInputs: true }) return "the world can't be touched";
        if (PointerEvents.DragThreshold != ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT)
            return "the distance at which a drag begins wasn't reset";
        foreach (var item in Scenes.All<Draggable>())
            if (item.CanBeDragged || item.IsFalling) return $"{item.Path} is {item.CurrentState}";
        if (ObjectPicker.ObjectInstance?.Object.FindBelow<BGPickerButton>(inactiveToo: true) is { } sample)
            return $"{sample.Path} wasn't returned to the place";
        var here = Scenes.All<Character>().ConvertAll(static character => character.GetName());
        // A character that is there twice makes the list longer than its distinct names, for
        // example three names of which two are distinct.
        if (here.Count != here.Distinct().Count()) return $"a character is here twice: {string.Join(", ", here.Order())}";
        foreach (var cell in ObjectPicker.CharacterInstance!.CharacterPickerButtons)
        {
            var name = cell.objectName;
            var isHere = here.Contains(cell.objectName);
            var home = CharacterSpawner.SpawnedCharactersMap.GetValueOrDefault(name);
            var isElsewhere = CharacterLocations.IsInOtherPlace(name);
            // A character who is here must not be recorded in another place, and one who is absent
            // must not have this scene as home. The player's own places are exempt from this rule,
            // but not from the check of the cells below.
            if (!PlaceName.Current.IsOwn && (isHere ? isElsewhere : home == Scenes.Active.Name))
                return $"{name} is {(isHere ? "" : "not ")}here, and should be in \"{home}\"";
            if (cell.DisplayArea.LocalScale.X > 1.1f) return $"{name} still stands forward to be dressed";
            // A cell has to be dark exactly if its character is out, be it here or in another
            // place.
            if (cell.selected != (isHere || isElsewhere))
                return $"the cell of {name} is {(cell.selected ? "dark" : "light")}, and the character is in \"{home}\"";
        }
        return null;
    }

    /// <summary>
    /// Half of the moves press a cell, since the numbers 7 to 13 of the 14 reach the default case.
    /// Buttons of the picker delegates get two numbers and each other kind of move one.
    /// </summary>
    private static string MakeMove(Playroom room, Random random)
    {
        // Without an open screen, Esc leads to the map.
        if (Scenes.IsChanging || Scenes.First<GameLogic>() is null) return ChangePlace(room, random);
        switch (random.Next(14))
        {
            case 0:
                return ChangePlace(room, random);
            case 1:
                room.Press(Key.Escape);
                return "Esc";
            case 2 or 3:
                return Tap(room, Scenes.All<ObjectPickerDelegate>().Select(static button => button.Object), random);
            case 4:
                var buttons = Scenes.All<Button>().Where(static button => button.IsUsable
                    && (button.FindAbove<ObjectPicker>() is not null || button.Path.StartsWith("Questions/", StringComparison.Ordinal)));
                return Tap(room, buttons.Select(static button => button.Object), random);
            case 5:
                return Carry(room, Scenes.All<Draggable>().Select(static item => item.Object), random);
            case 6:
                return Carry(room, Scenes.All<Character>().Select(static character => character.Object), random);
            default:
                return PressCell(room, random);
        }
    }

    /// <summary>Presses a cell and perhaps drags it somewhere. The finger may stay down.</summary>
    private static string PressCell(Playroom room, Random random)
    {
        var cells = FindVisibleCells();
        if (cells.Count == 0) return "";
        var cell = cells[random.Next(cells.Count)];
        var from = Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(cell));
        room.Press(from);
        // The finger rests for 0, 0.12 or 0.24 seconds, so that short and long presses both occur.
        room.Run(random.Next(3) * 0.12);
        // In one of three cases the target equals the start. The loop below is then skipped, and
        // the press remains a tap.
        var to = random.Next(3) == 0 ? from : TouchTargets.RandomPixel(random);
        var steps = random.Next(1, 8);
        for (var step = 1; to != from && step <= steps; step++)
        {
            // The fraction reaches exactly 1 in the last step, so the finger ends on the target.
            // With four steps it passes 0.25, 0.5 and 0.75 before.
            room.MoveTo(Vector2.Lerp(from, to, (float)step / steps));
            room.RunFrame();
        }
        // One time in eight the finger stays down, and the next move begins with it still on the
        // screen.
        if (random.Next(8) > 0) room.Release();
        room.RunFrame();
        return $"{cell.Name} from {from} to {to}";
    }

    /// <summary>
    /// Only cells whose middle lies in the camera's view count, as a finger couldn't reach the
    /// others without scrolling.
    /// </summary>
    private static List<SceneObject> FindVisibleCells() =>
    [
        .. Scenes.All<CharacterPickerButton>().Select(static cell => cell.Object)
            .Concat(Scenes.All<DIYSpawnButton>().Select(static cell => cell.Object))
            .Concat(Scenes.All<BGPickerButton>().Select(static sample => sample.Object))
            .Where(static cell => Camera.Main!.View.Contains(TouchTargets.GetMiddle(cell))),
    ];

    private static string Tap(Playroom room, IEnumerable<SceneObject> buttons, Random random)
    {
        var all = buttons.ToList();
        if (all.Count == 0) return "";
        var button = all[random.Next(all.Count)];
        room.Tap(TouchTargets.GetMiddle(button));
        return $"tap {button.Name}";
    }

    private static string Carry(Playroom room, IEnumerable<SceneObject> items, Random random)
    {
        var visible = items.Where(static item => Camera.Main!.View.Contains(item.Position.Flat())).ToList();
        if (visible.Count == 0) return "";
        var item = visible[random.Next(visible.Count)];
        // An item's position needn't be its middle, so the finger aims at the centre of its box
        // and falls back to the position if it has none.
        room.Press(Camera.Main!.WorldToScreen(item.Get<Box>()?.Center ?? item.Position.Flat()));
        room.Run(0.3);
        // Half of the targets keep a random X but have a fixed Y, 60 pixels less than the height
        // of the screen.
        var to = random.Next(2) == 0 ? TouchTargets.RandomPixel(random) : TouchTargets.RandomPixel(random) with { Y = Screen.Size.Y - 60 };
        room.MoveTo(to);
        room.Run(0.1);
        room.Release();
        return $"carry {item.Name} to {to}";
    }

    /// <summary>Goes to another place, perhaps with a finger on a cell.</summary>
    private static string ChangePlace(Playroom room, Random random)
    {
        var place = Places[random.Next(Places.Length)];
        while (Scenes.IsChanging) room.RunFrame();
        if (random.Next(4) == 0)
        {
            room.Restart();
            return "restart";
        }
        // The place is saved before the other one is loaded, so that characters and items moved by
        // the game are recorded. On the map there is no GameLogic and nothing to save.
        Scenes.First<GameLogic>()?.SaveGameInOneFrame();
        Scenes.Load(place);
        room.WaitForRoom();
        return $"to {place}";
    }
}
