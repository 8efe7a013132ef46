/*
 * Saves places that contain the player's own objects, loads them again and checks what comes back.
 * Restoring works through two registries: an `IDiyObjectCreator` makes the object for a saved type
 * and name, and the library or the list of characters tells whether the player still has it. Both
 * must be filled before `SaveAndReload` loads the place. The creators at the end stand in for
 * those that build objects from photos, so no pictures are needed.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Game.App.Storing;
using Game.Characters;
using Game.Picker.Editing;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.WorldModel;

/// <summary>Tests saved places with objects that players have made or placed themselves.</summary>
public sealed class DiyObjectTests : IDisposable
{
    /// <summary>
    /// The scene's full name. The save file is asked for by "Studio" alone.
    /// </summary>
    private const string Studio = "Serialized_Studio";

    private readonly Playroom room = new(Studio);

    /// <summary>
    /// The place must have finished loading before a test adds objects or saves.
    /// </summary>
    public DiyObjectTests() => room.WaitForRoom();

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_restored_poster_has_its_saved_position_size_and_angle()
    {
        var poster = DiyCreatorList.Create(DiyObjectType.StaticBG, "Poster")!;
        poster.Position = new Vector3(2, 1, 3.2f);
        poster.LocalScale = new Vector3(1.5f);
        poster.Angle = 30;

        SaveAndReload(room);

        var restored = Assert.Single(Scenes.All<DIYStaticObject>()).Object;
        Assert.Equal((new Vector3(2, 1, 3.2f), 1.5f, 1.5f), (restored.Position, restored.LocalScale.X, restored.LocalScale.Y));
        // The angle is compared to three decimals only, since it may not survive the conversion to
        // and from a rotation exactly.
        Assert.Equal(30, restored.Angle, 3);
    }

    [Fact]
    public void A_toy_with_another_players_id_is_restored_as_the_players_own_toy()
    {
        var mine = $"Robot#{UserInfo.User_ID}";
        DiyCreatorList.Add(new ToyCreator());
        ToyCreator.Make("Robot#somebody").Position = new Vector3(3, -4, 0);
        // The library knows only the toy with the player's own id, while the one in the room is
        // saved as "Robot#somebody". Restoring must therefore match the part before "#" and take
        // over the id from the library.
        DIYObjectLibrary.Instance!.AddGameObjectData(DiyObjectType.Draggable, null, mine, isPreMade: false);

        SaveAndReload(room);

        var toy = Assert.Single(Scenes.All<DIYObject>());
        Assert.Equal(mine, toy.Name);
        Assert.True(toy.Get<Draggable>()!.CanBePickedUp);
        Assert.Equal(3, toy.Object.Position.X, 2);
    }

    /// <summary>The player's id was never saved, and has changed since the toy was made.</summary>
    [Fact]
    public void A_toy_saved_with_an_earlier_player_id_keeps_its_name()
    {
        DiyCreatorList.Add(new ToyCreator());
        ToyCreator.Make("Robot#before");
        // Here the library knows the very name that was saved, so it is kept although its id isn't
        // the current player's.
        DIYObjectLibrary.Instance!.AddGameObjectData(DiyObjectType.Draggable, null, "Robot#before", isPreMade: false);

        SaveAndReload(room);

        Assert.Equal("Robot#before", Assert.Single(Scenes.All<DIYObject>()).Name);
    }

    [Fact]
    public void Deleted_toys_and_characters_are_removed_from_the_save_file_silently()
    {
        DiyCreatorList.Add(new ToyCreator());
        // The list of characters holds Ann but not Zoe, so Zoe counts as deleted and not as part
        // of a list that is missing.
        new CreateCharacterFromBase.PresetCharacterSaveDataList().Update(new CreateCharacterFromBase.PresetCharacterSaveData
        {
            characterName = "Ann"
        });
        var file = Assets.Get<FileStorage>("Files").GetPrimaryDataFile("Studio");
        var saved = new GameData();
        saved.Add(new BaseData { diyObjectData = new DIYObjectData { type = (uint)DiyObjectType.Draggable, name = "Robot#somebody" } });
        saved.Add(new BaseData { diyObjectData = new DIYObjectData { type = (uint)DiyObjectType.PresetCharacter, name = "Zoe" } });
        // The file is written directly, since the room could not create objects that the player no
        // longer has. It must be written before the place is loaded again, which reads it.
        file.Write(SaveFormat.ToBytes(saved));
        Scenes.Load(Studio);
        room.WaitForRoom();

        // Loading only skips the two objects; they leave the file with the next save. The helper
        // also checks that no problem was reported, which is the "silently" of the test's name.
        SaveAndReload(room);

        file.ReadRecord<GameData>(static kept => Assert.Empty(kept!.objects!));
    }

    [Fact]
    public void A_character_made_from_photos_is_restored_with_the_item_in_its_hand()
    {
        // The studio has to end before another room begins. `Dispose` runs once more after the
        // test, so a second call must do no harm.
        room.Dispose();
        using var party = new Playroom("Serialized_Party", Playroom.GetPath("../Characters/party"), Playroom.GameContent);
        party.WaitForRoom();
        var name = $"Zoe#{UserInfo.User_ID}";
        DiyCreatorList.Add(new CharacterCreator());
        var zoe = CharacterCreator.Make(name);
        DIYObjectLibrary.Instance!.AddGameObjectData(DiyObjectType.MultiCharacterMask1, zoe, name, isPreMade: false);
        zoe.Position = new Vector3(3, -3, 0);
        zoe.Get<Draggable>()!.Spawned();
        party.Run(2);
        var hand = zoe.FindBelow<HoldPoint>()!;
        // The cup is snapped to the hand directly, so the test doesn't depend on where it would
        // fall.
        party.Put("Cup", -5, -3).Get<Snappable>()!.SetSnapPoint(hand, false);

        SaveAndReload(party, "Serialized_Party");

        var restored = Assert.Single(Scenes.All<DIYObject>(), static item => item.Get<Character>() is not null);
        Assert.Equal((name, 3f), (restored.Name, MathF.Round(restored.Object.Position.X, 2)));
        // The reloaded character consists of new objects, so the hand is found again by its name
        // and not by reference.
        var sameHand = restored.Object.AllBelow<HoldPoint>().Single(point => point.Name == hand.Name);
        Assert.Equal("Cup", Assert.Single(sameHand.CurrentSnappables).GetName());
    }

    [Fact]
    public void Built_in_furniture_for_own_houses_can_be_created()
    {
        room.Dispose();
        using var game = new Playroom("MainMenu", Playroom.GameContent);
        game.Run(1);
        Assert.NotNull(DiyCreatorList.Create(DiyObjectType.Sofa, "OwnSofa"));
    }

    /// <summary>
    /// Lets objects settle for 2 seconds first, so that resting positions are saved. The save must
    /// be complete when the place loads, hence the one that takes a single frame. Any reported
    /// problem fails the test, except lines that mention "greetings".
    /// </summary>
    private static void SaveAndReload(Playroom room, string place = Studio)
    {
        room.Run(2);
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        Scenes.Load(place);
        room.WaitForRoom();
        Assert.DoesNotContain(room.Problems, static line => !line.Contains("greetings"));
    }

    private sealed class ToyCreator : IDiyObjectCreator
    {
        public DiyObjectType DiyObjectType => DiyObjectType.Draggable;

        /// <summary>
        /// Called while a place is restored. The picture files are ignored, so a toy can be
        /// restored from its name alone.
        /// </summary>
        public SceneObject Create(IReadOnlyList<string>? fileNames, string name) => Make(name);

        public static SceneObject Make(string name)
        {
            var toy = Assets.Get<SceneObject>("PhotoToy").Copy();
            toy.Get<DIYObject>()!.Initialize(name, DiyObjectType.Draggable, []);
            toy.Get<Draggable>()!.Spawned();
            return toy;
        }
    }

    private sealed class CharacterCreator : IDiyObjectCreator
    {
        public DiyObjectType DiyObjectType => DiyObjectType.MultiCharacterMask1;

        public SceneObject Create(IReadOnlyList<string>? fileNames, string name) => Make(name);

        public static SceneObject Make(string name)
        {
            var person = Assets.Get<SceneObject>("Mom").Copy();
            person.Get<Base>()!.SetName(name);
            // The copied person is no `DIYObject` yet, unlike the toy above, so the component is
            // added before it gets its name and type.
            person.Add<DIYObject>().Initialize(name, DiyObjectType.MultiCharacterMask1, []);
            return person;
        }
    }
}
