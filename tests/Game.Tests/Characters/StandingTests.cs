/*
 * Calls characters into a place, drops them on floors, furniture or near each other, and checks
 * which surface they land on and who is seen in front. The constructor opens the home scene, and
 * some tests then switch to another. LookAt aims the camera, and Call lets the CharacterSpawner
 * bring a character into the room and waits until it has landed. Depth is compared through z,
 * where the smaller value is nearer to the viewer. Two tests compare pixels of pictures taken with
 * and without an object instead.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Cameras;
using Game.Characters;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Characters;

/// <summary>Tests where characters stand after being called at home. The player must always be able to see them.</summary>
public sealed class StandingTests : IDisposable
{
    private readonly HeadlessGame game = new(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });

    public StandingTests() => game.Play("scene Serialized_Home");

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_character_called_into_the_room_stands_on_the_floor()
    {
        string[] guests = ["Emma", "Lena", "Ava", "Kim", "Grandpa"];
        for (var i = 0; i < guests.Length; i++)
        {
            // Gives x = -13, -7, -1, 5 and 11 for the five guests, so each is called to a
            // different part of the room.
            LookAt(i * 6 - 13); // the stove, the table, the mantelpiece, the sofa, the piano
            // IsType accepts exactly Floor, so landing on furniture or on nothing fails.
            Assert.IsType<Floor>(Call(guests[i]).LandedSurface);
        }
    }

    [Fact]
    public void A_character_called_into_the_room_stands_beside_other_characters()
    {
        var mother = Scenes.All<Character>().Find(person => person.GetName() == "Mom")!.Object;
        // With the camera centred on Mom, Emma is called to where Mom already stands and has to
        // make room.
        LookAt(mother.Position.X);
        Assert.True(MathF.Abs(Call("Emma").Object.Position.X - mother.Position.X) > 1);
    }

    [Theory]
    [InlineData("Lena", true)]
    [InlineData("Grandpa", false)]
    public void A_character_stands_on_a_window_sill_only_if_its_head_fits_in_the_view(string name, bool fits)
    {
        var guest = Call(name);
        LookAt(-11.6f);
        game.Play($"drag {name} to -11.6 2.4, wait 1.5");
        // If the guest has landed on nothing, the right side is null, which equals neither true
        // nor false. A guest that doesn't fit must therefore still stand on something else.
        Assert.Equal(fits, guest.LandedSurface?.Object.Path.EndsWith("KitchenWindow/Sill"));
        // Holds in both cases: wherever the guest ends up, its head stays below the top of the
        // world.
        Assert.True(guest.Get<Box>()!.Bounds.Max.Y < World.GetTopOfTheWorld);
    }

    [Fact]
    public void A_child_stays_on_a_window_sill_behind_a_man_on_the_sofa()
    {
        var x = Scenes.Named("SofaWindow")!.Position.X;
        LookAt(x);
        Call("Lena");
        // Invariant formatting keeps the decimal point in the script on machines whose culture
        // writes a comma.
        game.Play(FormattableString.Invariant($"drag Dad to {x} 2.4, wait 1.5, expect Dad on Sofa"));
        // Lena is dropped at the very point where Dad was. He landed on the sofa, and she has to
        // reach the sill although he is now in front of it.
        game.Play(FormattableString.Invariant($"drag Lena to {x} 2.4, wait 1.5, expect Lena on SofaWindow"));
    }

    [Theory]
    [InlineData("Serialized_Shared_AppleGarden", "PaddlingPool")]
    [InlineData("Serialized_Theme_Garden", "VegetableBed")]
    public void A_called_character_stands_in_front_of_furniture_and_not_in_it(string place, string furniture)
    {
        game.Play($"scene {place}, wait 1");
        var piece = Scenes.Named(furniture)!;
        LookAt(piece.Position.X);
        // A lower bottom edge means further to the front, so Grandpa's has to be below that of the
        // furniture.
        Assert.True(Call("Grandpa").Base.GetBottomEdgeCoordinate < piece.Get<Base>()!.GetBottomEdgeCoordinate);
    }

    [Theory]
    [InlineData("Ro", "13 -2.6", "Floor")]
    [InlineData("Ro", "PianoStool/Seat", "PianoStool")]
    [InlineData("Pip", "PianoStool/Seat", "PianoStool")] // another baby
    public void A_baby_dropped_behind_a_child_is_seen_in_front_of_the_child(string name, string place, string surface)
    {
        LookAt(10);
        // Uses the child if it is already in the room and calls it otherwise; calling comes second
        // because it is meant for characters from elsewhere.
        var child = Scenes.Named(name) ?? Call(name).Object;
        game.Play($"drag {name} to {place}, wait 1.5");
        // The baby is dropped at the child's x but higher up, which would put it behind the child
        // if height alone decided the depth.
        game.Play(FormattableString.Invariant($"drag Baby to {child.Position.X} -0.5, wait 1.5, expect Baby on {surface}"));
        Assert.True(Scenes.Named("Baby")!.Position.Z < child.Position.Z);
    }

    [Fact]
    public void A_child_dropped_beside_a_sitting_one_is_seen_in_front_of_it()
    {
        game.Play("scene Serialized_Bathroom, wait 1");
        LookAt(Scenes.Named("Toilet")!.Position.X);
        var (sitting, dropped) = (Call("Kim").Object, Call("Lena").Object);
        game.Play("drag Kim to Toilet/Seat, wait 1.5, expect Kim on Toilet");
        // An offset of 0.3 keeps Lena on the same piece of furniture as Kim, so the two overlap
        // and their depth matters.
        game.Play(FormattableString.Invariant($"drag Lena to {sitting.Position.X + 0.3f} 0.3, wait 1.5, expect Lena on Toilet"));
        Assert.True(dropped.Position.Z < sitting.Position.Z);
    }

    [Fact]
    public void A_baby_dropped_on_the_first_of_two_characters_is_not_hidden_by_the_second()
    {
        LookAt(10);
        Call("Luis");
        var child = Call("Lena").Object;
        // The three share x = 6. The baby is dropped at about the height of Luis, while Lena
        // stands further down and thus in front of him. Being placed in front of Luis alone would
        // leave the baby behind her.
        game.Play("drag Luis to 6 -1.1, wait 1.5, drag Lena to 6 -3.4, wait 1.5, drag Baby to 6 -1, wait 1.5");
        Assert.True(Scenes.Named("Baby")!.Position.Z < child.Position.Z);
    }

    [Theory]
    [InlineData("Lena", "Swing/Main/Seat")]
    [InlineData("Teddy", "-2.24 -1")]
    public void A_character_that_gives_up_a_swing_stands_on_the_floor_beside_it(string next, string position)
    {
        game.Play("scene Serialized_Theme_Garden, wait 1, drag Teddy to -8 -4.7, wait 1");
        Scenes.Named("Greenhouse")!.Position -= Vector3.UnitX * 0.6f; // its shelves are beside the swing now
        var seat = Scenes.Named("Swing")!.FindBelow<SnapPoint>()!;
        // Grandpa is copied straight onto the seat and snapped to it, so the swing is taken before
        // the next character arrives.
        var grandpa = Assets.Get<SceneObject>("Grandpa").Copy(seat.Object.Position);
        grandpa.Get<Snappable>()!.SetSnapPoint(seat, reParent: false);
        game.Play($"wait 1, drag {next} to {position}, wait 1.5, expect {next} on Swing");
        // He has to be at least 1 away, so that he isn't under the swing, and at most 2, so that
        // he is still beside it.
        Assert.InRange(MathF.Abs(grandpa.Position.X - seat.Object.Position.X), 1, 2);
        Assert.IsType<Floor>(grandpa.Get<Draggable>()!.LandedSurface);
    }

    [Fact]
    public void A_tall_character_dropped_behind_a_smaller_one_stays_behind()
    {
        LookAt(10);
        var (woman, man) = (Call("Rosa").Object, Call("Luis").Object);
        game.Play("drag Rosa to 13 -1, wait 1.5, drag Luis to 13 -0.7, wait 1.5");
        // Unlike a baby, the man dropped later and higher keeps the larger z, since he can be seen
        // above the woman.
        Assert.True(woman.Position.Z < man.Position.Z);
    }

    [Theory]
    [InlineData("Sandpit", 1.6f)]
    [InlineData("VegetableBed", -3.9f)]
    public void Legs_of_a_character_close_in_front_of_furniture_are_not_hidden(string furniture, float x)
    {
        game.Play($"scene Serialized_Theme_Garden, drag Lena to {x} -3.17, wait 1");
        // The furniture consists of several sprites; the one called Front is what could cover the
        // legs.
        var front = Scenes.Named(furniture)!.AllBelow<Sprite>().Find(static part => part.Name == "Front")!;
        Assert.True(Scenes.Named("Lena")!.Position.Z < front.Object.Position.Z);
    }

    [Fact]
    public void The_rim_of_a_hanging_chair_does_not_cover_the_face_of_a_grown_up()
    {
        var dad = Scenes.Named("Dad")!;
        var chair = Assets.Get<SceneObject>("HangingChair").Copy(new Vector3(0, -3, 0));
        dad.Get<Snappable>()!.SetSnapPoint(chair.FindBelow<SnapPoint>(), reParent: false);
        LookAt(0);
        game.Run(1);
        // The head's position is converted after the camera has been moved and a second has
        // passed, so it matches the pictures taken next.
        var mouth = Camera.Main!.WorldToScreen(dad.Child("Main/neck/head")!.Position.Flat());
        using var withRim = game.TakePicture();
        chair.Child("Main/Front")!.Active = false;
        using var withoutRim = game.TakePicture();
        // Screen coordinates count up from the bottom, but picture rows count down from the top.
        // With a height of 700 and mouth.Y = 400, lowestRow is 300.
        var (column, lowestRow) = ((int)mouth.X, (int)(Screen.Size.Y - mouth.Y));
        // Compares the 60 pixels directly above that point. A pixel that changes when the rim is
        // switched off was covered by the rim.
        Assert.DoesNotContain(
            Enumerable.Range(lowestRow - 60, 60), row => withRim.GetPixel(column, row) != withoutRim.GetPixel(column, row));
    }

    [Fact]
    public void A_long_skirt_is_hidden_below_the_water()
    {
        var pond = Assets.Get<SceneObject>("Pond").Copy(new Vector3(0, -3, 0));
        var grandma = Assets.Get<SceneObject>("Grandma").Copy(new Vector3(pond.FindBelow<Water>()!.Collider.Center, 0));
        // The copy didn't come through the CharacterSpawner, so the test itself tells it that it
        // has been spawned.
        grandma.Get<Draggable>()!.Spawned();
        LookAt(0);
        game.Run(2);
        // Picks a point 0.4 below her position, where the skirt would show if the water didn't
        // cover it.
        var skirt = Camera.Main!.WorldToScreen(grandma.Position.Flat() - new Vector2(0, 0.4f));
        using var withGrandma = game.TakePicture();
        grandma.Active = false;
        using var withoutGrandma = game.TakePicture();
        var (column, row) = ((int)skirt.X, (int)(Screen.Size.Y - skirt.Y));
        // The same colour with and without Grandma means that nothing of her is visible at this
        // point.
        Assert.Equal(withoutGrandma.GetPixel(column, row), withGrandma.GetPixel(column, row));
    }

    [Fact]
    public void A_called_character_is_out_of_sight_until_it_holds_its_items()
    {
        var apple = Scenes.All<Snappable>().First(static item => item.Name == "Apple");
        // Kim gets an item to hold, so that there is something to wait for when she is called in
        // another place after the restart.
        apple.SetSnapPoint(Call("Kim").Object.FindBelow<HoldPoint>(), reParent: false);
        game.Play("wait 0.5, restart, scene Serialized_Bedroom");
        var people = Scenes.First<CharacterSpawner>()!;
        // The first call only takes the character out of the other place.
        for (var call = 0; call < 2; call++) people.ShowOrHideCharacter("Kim", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        // Ensures that the loop below runs at least once; if spawning were already over, it would
        // check nothing.
        Assert.True(people.IsSpawning);
        // Looks at Kim's position before each further frame, so a single frame in view during
        // spawning is enough to fail.
        for (; people.IsSpawning; game.RunFrame())
            Assert.False(Camera.Main!.View.Contains(people.InGameCharacterMap["Kim"].Object.Position.Flat()));
    }

    /// <summary>
    /// Brings a character into the room without animation or dragging and returns it after 1.5
    /// seconds, by which time it should have landed. A character that isn't active by then makes
    /// the last line fail.
    /// </summary>
    private Draggable Call(string name)
    {
        var people = Scenes.First<CharacterSpawner>()!;
        people.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        game.Run(1.5);
        return people.GetSpawnedActiveCharacter(name)!.Get<Draggable>()!;
    }

    private void LookAt(float x)
    {
        Camera.Main!.Object.Position = Camera.Main.Object.Position with { X = x };
        // Clamping can leave the camera short of x near the ends of a room, so callers can't rely
        // on x being exactly in the middle.
        Camera.Main.Get<Pan>()!.ClampCameraPosition();
        // One frame lets the rest of the game see the new camera position before anyone is called.
        game.RunFrame();
    }
}
