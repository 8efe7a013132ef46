/*
 * Plays a game day by day and compares each place it reaches with a record of what should be
 * there. Run starts the game; each day consists of a few random moves and then one event, such as
 * a restart, a crash, damage to a file, a full disk, a removed drive or a journey. RecordSave
 * updates the records when the game requests a save, and Arrive checks the place just entered
 * against known. After a crash, or a quit with a full disk, known falls back to onDisk. The
 * choices made here come from one generator with the given seed, which a failure message repeats.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Diy.People;
using Game.Picker;
using Game.Picker.People;
using Game.Places;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.LongPlay;

/// <summary>Plays one game at random, beginning with its first start, and checks what has been saved.</summary>
internal sealed class RandomLongPlay(int seed) : IDisposable
{
    private const string PeopleFile = "characterData";
    private const int MaxMoves = 8;
    private const int MaxPhotographed = 3;
    private const int MaxToysMade = 6;

    private readonly Random random = new(seed);
    private readonly string folder = Directory.CreateTempSubdirectory("long_play_").FullName;
    private readonly string pack = Directory.CreateTempSubdirectory("pack_").FullName;
    private readonly List<string> log = [];
    private readonly List<string> photographed = []; // names of characters
    private int toysMade;

    /// <summary>
    /// These two are copied from each other, never shared, because known goes on changing while
    /// onDisk must stay as it was at the last successful save.
    /// </summary>
    private WorldState known = new(); // what the game was told to save
    private WorldState onDisk = new(); // what has reached the disk
    private Playroom? game;
    private FullDisk? fullDisk;
    /// <summary>
    /// Null on the map and on the way to a place, when RecordSave ignores saves.
    /// </summary>
    private Place? place;
    private bool isDriveRemoved;

    public void Run(int days)
    {
        Directory.CreateDirectory(Path.Combine(pack, "templates"));
        // With two dollar signs, only doubled braces are filled in, so the single ones remain as
        // JSON.
        File.WriteAllText(
            Path.Combine(pack, "templates", "pack.json"),
            $$"""{ "{{WorldState.ToyOfPack}}": { "extends": "movable", "picture": "room/things/cup" } }""");
        Begin();
        for (var day = 0; day < days; day++)
        {
            Play();
            // The guards make the odds depend on the disk. With room on it, 4 fills it, and 5 and
            // 6 fall through to a journey; once it is full, 4, 5 and 6 all clear it, and 8 becomes
            // a journey.
            switch (random.Next(12))
            {
                case 0:
                    Crash();
                    Begin();
                    break;
                case 1:
                    Quit();
                    Damage();
                    Begin();
                    break;
                case 2 or 3:
                    Quit();
                    Begin();
                    break;
                case 4 when fullDisk is null:
                    AddToLog("The disk is full");
                    // Includes places not visited yet, so that even the first save of a place
                    // fails.
                    fullDisk = new FullDisk(folder, [.. Place.All.Select(static place => place.File), PeopleFile]);
                    break;
                case 4 or 5 or 6 when fullDisk is not null:
                    ClearDisk();
                    break;
                case 7:
                    AddToLog("The window loses the focus for a moment");
                    game!.LoseFocusBriefly();
                    game.Run(0.5);
                    break;
                case 8 when fullDisk is null:
                    RemoveDrive();
                    // RemoveDrive ends with the game closed, so a new start must follow, as after
                    // Quit and Crash.
                    Begin();
                    break;
                default:
                    Travel();
                    break;
            }
        }
    }

    public void Dispose()
    {
        // The order matters: the game stops using the folder first, and the blocking folders must
        // still exist when FullDisk deletes them.
        game?.Dispose();
        fullDisk?.Dispose();
        Directory.Delete(folder, true);
        Directory.Delete(pack, true);
    }

    private void Begin()
    {
        // Three of four starts have the pack. Without it, WorldState doesn't count the pack's toy
        // as lost, because it can't be seen.
        var hasPack = random.Next(4) > 0;
        AddToLog(hasPack ? "A new start" : "A new start without the pack");
        game = new Playroom(new GameOptions
        {
            Scene = "Main", DataFolder = folder,
            ContentFolders = hasPack
                ? [Playroom.GameContent, .. BuiltInContent.Packs, pack]
                : [Playroom.GameContent, .. BuiltInContent.Packs]
        });
        GameLogic.OnGameSaveRequestedEvent += RecordSave;
        WaitForMap();
        Travel();
    }

    private void Quit()
    {
        AddToLog("The game is closed");
        game!.Quit();
        game.Dispose();
        // With a full disk, whatever was recorded since the last successful save is expected to be
        // gone.
        if (fullDisk is not null) known = new WorldState(onDisk);
    }

    private void Crash()
    {
        AddToLog("The game crashes");
        // Disposes without Quit, so only what had already reached the disk counts afterwards.
        game!.Dispose();
        known = new WorldState(onDisk);
    }

    /// <summary>
    /// Plays on without the drive. Nothing from then until the next start may be kept,
    /// not even new friends whose photos are on the drive, and nothing else may change.
    /// </summary>
    private void RemoveDrive()
    {
        AddToLog("The drive is removed");
        var friends = photographed.Count;
        var movedFolder = $"{folder}_pulled_out";
        Directory.Move(folder, movedFolder);
        // RecordSave ignores saves while isDriveRemoved is set, so known stays empty and onDisk
        // keeps the state from before the removal.
        known = new WorldState();
        isDriveRemoved = true;
        try
        {
            Travel();
            Play();
            // In half of the cases the drive returns during play, otherwise only after the game
            // has quit.
            if (random.Next(2) == 0) Directory.Move(movedFolder, folder);
            Travel();
            Play();
            Quit();
        }
        finally
        {
            // Also runs after a failed check, so that Dispose finds the folder to delete.
            if (!Directory.Exists(folder)) Directory.Move(movedFolder, folder);
        }
        // Drops the friends made without the drive. DeleteFriend is barred during that time, so
        // the list can only have grown: with 2 before and 3 now, the one at index 2 goes.
        photographed.RemoveRange(friends, photographed.Count - friends);
        known = new WorldState(onDisk);
        isDriveRemoved = false;
    }

    private void ClearDisk()
    {
        AddToLog("There is room on the disk again");
        fullDisk?.Dispose();
        // Must be null before the game saves again, because RecordSave copies known to onDisk only
        // then.
        fullDisk = null;
        game!.LoseFocusBriefly(); // the next save also writes what the disk refused before, so all of it may be on the disk from now on
        game.Run(0.5);
    }

    /// <summary>Changes a few bytes of a save file, or cuts off its end. The game can repair a single wrong byte.</summary>
    private void Damage()
    {
        var files = Place.All.Select(static place => place.File).Append(PeopleFile)
            .Where(file => File.Exists(Path.Combine(folder, file))).ToArray();
        var damaged = files[random.Next(files.Length)];
        var bytes = File.ReadAllBytes(Path.Combine(folder, damaged));
        if (bytes.Length == 0) return;
        AddToLog($"{damaged} is damaged");
        var copy = Path.Combine(folder, "Settings", "Copies", damaged); // doesn't exist if the disk was full
        var canBeRepaired = File.Exists(copy)
            && File.ReadAllBytes(copy).AsSpan().StartsWith(bytes); // otherwise the file was already damaged
        // One time in three, 0 stands for cutting off the end; otherwise 1 to 4 bytes are
        // overwritten.
        var damagedBytes = random.Next(3) == 0 ? 0 : random.Next(1, 5);
        // The new length is below the old one, so at least one byte is lost.
        if (damagedBytes == 0) bytes = bytes[..random.Next(bytes.Length)];
        for (var damage = 0; damage < damagedBytes; damage++) bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
        File.WriteAllBytes(Path.Combine(folder, damaged), bytes);
        // The records stay as they are, so the next checks demand that the game has repaired the
        // file.
        if (damagedBytes == 1 && canBeRepaired) return;
        // For the file of the characters, Find returns null, which Forget takes to mean just that
        // file. Both records must forget, or a later crash would bring the lost entries back from
        // onDisk.
        known.Forget(Array.Find(Place.All, place => place.File == damaged));
        onDisk.Forget(Array.Find(Place.All, place => place.File == damaged));
    }

    private void Travel()
    {
        var next = Place.All[random.Next(Place.All.Length)];
        AddToLog($"To {next}");
        TravelTo(next);
    }

    private void TravelTo(Place next)
    {
        if (next.IsOwn)
        {
            // Places made by the player can only be opened from the map.
            if (place is not null) GoTo("Main");
            WaitForMap();
            // Own places can share a scene, so the name has to be set before the scene loads.
            DIYSceneCoordinator.SetCurrentDIYSceneName(next.Own, next.IsHouse);
        }
        GoTo(next.Scene);
        Arrive(next);
    }

    private static void GoTo(string scene) => new SceneObject("Way").Add<SceneNavigator>().LoadScene(scene);

    private void WaitForMap()
    {
        game!.RunUntil(static () => Scenes.Active.Name == "Main" && !Scenes.IsChanging && !LoadingScreen.IsAnyShown);
        place = null;
    }

    private void Arrive(Place next)
    {
        place = null; // saves on the way there don't count
        // Waits for the same running state that RecordSave requires, so that the check doesn't
        // look at a half-loaded place.
        game!.RunUntil(() => !Scenes.IsChanging && Scenes.Active.Name == next.Scene
            && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });
        // Set before the check, whose message names the place.
        place = next;
        Check(known.FindFaults(next));
    }

    private void Play()
    {
        // Makes 1 to 7 moves, since the upper bound is exclusive.
        for (var move = random.Next(1, MaxMoves); move > 0; move--)
        {
            foreach (var dialog in Scenes.All<IDialog>().Where(static dialog => dialog.IsOpen)) dialog.Close();
            // A number whose condition fails ends in the last case, a random step. Deleting a
            // friend needs a working disk, because DeleteFriend treats everything known as saved.
            AddToLog(random.Next(12) switch
            {
                0 or 1 => CallCharacter(),
                2 when Assets.Exists<SceneObject>(WorldState.ToyOfPack) => AddToyOfPack(),
                3 when photographed.Count < MaxPhotographed => Photograph(),
                4 when toysMade < MaxToysMade => MakeToy(),
                5 when photographed.Count > 0 && fullDisk is null && !isDriveRemoved => DeleteFriend(),
                _ => RandomPlayTests.Play(game!, random, canLeave: true),
            });
            game!.Run(random.NextDouble() * 0.5);
            // Some steps lead to another place.
            if (Scenes.IsChanging || Scenes.Active.Name != place!.Scene) Arrive(WaitForNextPlace());
        }
        if (random.Next(2) == 0) game!.Run(3);
    }

    private Place WaitForNextPlace()
    {
        game!.RunUntil(static () => !Scenes.IsChanging);
        return Array.Find(Place.All, static place => place.Scene == Scenes.Active.Name)!;
    }

    private string CallCharacter()
    {
        var spawner = Scenes.First<CharacterSpawner>()!;
        var people = spawner.CharacterIdToPrefabMap.Keys.Concat(photographed).ToArray();
        var person = people[random.Next(people.Length)];
        // Must come before the call, while the character is still absent here: calling it takes it
        // away from any ordinary place where it was. Places made by the player keep their own
        // characters, so they are left out.
        if (!place!.IsOwn && !spawner.HasSpawnedCharacter(person)) known.RecordSentHome(person);
        spawner.ShowOrHideCharacter(person, dragOnSpawning: false, shouldPlaySpawnAnimation: true);
        game!.Run(1);
        return $"call {person}";
    }

    private string Photograph()
    {
        // The count selects the preset, and MaxPhotographed keeps it between 0 and 2.
        var name = PhotoStudio.Photograph((V3B.Preset)photographed.Count).Name;
        photographed.Add(name);
        game!.Run(1);
        return $"photograph {name}";
    }

    private string DeleteFriend()
    {
        // A friend made while the disk was full may be lost by now.
        var friends = ObjectPicker.CharacterInstance!.CharacterPickerButtons.Where(static person => person.IsDiy).ToArray();
        if (friends.Length == 0) return "";
        var friend = friends[random.Next(friends.Length)];
        var name = friend.objectName;
        // Stands in for the confirmation dialog by deleting at once; it is attached only during
        // the call below.
        var confirm = static (Action delete, string question, Picture? portrait, string title) => delete();
        // Records first what the friend holds, so that RecordDeletedCharacter can pass those items
        // on to this place.
        known.RecordPlace(place!);
        CharacterPickerButton.OnDeleteButtonPressedEvent += confirm;
        friend.ShowDeleteConfirmation();
        CharacterPickerButton.OnDeleteButtonPressedEvent -= confirm;
        photographed.Remove(name);
        AddToLog($"delete {name}");
        // Remembered because WaitForMap sets place to null.
        var here = place!;
        GoTo("Main");
        WaitForMap();
        known.RecordDeletedCharacter(here, name);
        onDisk = new WorldState(known);
        // Coming back runs the check, which now expects the friend's items here.
        TravelTo(here);
        return "and come back";
    }

    private string MakeToy()
    {
        toysMade++;
        var pixels = new Pixel[120 * 90];
        Array.Fill(pixels, new Pixel(200, 90, 60));
        var toy = ToyMaking.Make(
            Picture.FromPixels(120, 90, pixels), "", random.Next(2) == 0 ? DiyObjectType.Draggable : DiyObjectType.Edible).Name;
        game!.Run(1);
        return $"make {toy}";
    }

    private string AddToyOfPack()
    {
        var view = Camera.Main!.View;
        // Picks a random spot across the view at half its height: with a left edge of 10, a width
        // of 20 and 0.25 drawn, x is 15.
        game!.Put(WorldState.ToyOfPack, view.Min.X + view.Size.X * random.NextSingle(), view.Center.Y);
        return "unpack a toy";
    }

    private void RecordSave()
    {
        if (isDriveRemoved || place is null || Scenes.First<GameLogic>() is not { CurrentState: GameLogic.GameState.Running }) return;
        // Updates known even when the disk is full, since the running game still has the data;
        // only onDisk has to wait.
        known.RecordPlace(place);
        if (fullDisk is null) onDisk = new WorldState(known);
    }

    private void AddToLog(string entry) => log.Add(entry);

    private void Check(IEnumerable<string> faults)
    {
        // FindFaults is lazy and does its work here; an empty text means that it found nothing.
        var all = string.Join('\n', faults);
        Assert.True(all == "", $"Game {seed}, in {place}:\n{all}\nThe last steps:\n{string.Join('\n', log.TakeLast(60))}");
    }
}
