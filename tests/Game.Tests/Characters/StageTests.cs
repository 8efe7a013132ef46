/*
 * Puts microphones, trampolines and characters into the party room, lets the characters be dragged
 * towards the items and checks who may use what. xUnit makes a new instance per test case, so each
 * case has a Playroom of its own that the constructor waits for and Dispose closes. Put places
 * things at a common height, Drag moves them, and Run lets game time pass so that walking and
 * singing can take effect before the state is read. The last test uses the same room to check that
 * a camera flight suspends touch input and gives it back.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Touch;
using Game.Characters;
using Game.Characters.Meeting;
using Game.Tests.Behaviours;

namespace Game.Tests.Characters;

/// <summary>Tests microphones, and other items that characters walk up to and use.</summary>
public sealed class StageTests : IDisposable
{
    private readonly Playroom room = new("Serialized_Party", Playroom.GetPath("party"), Playroom.GameContent);

    public StageTests() => room.WaitForRoom();

    public void Dispose() => room.Dispose();

    /// <summary>
    /// The limit itself is out of range: a stand is found at 1.99 but not at 2, a trampoline at
    /// 3.49 but not at 3.5. The character is moved along x alone, so the distance is exactly the
    /// given number.
    /// </summary>
    [Theory]
    [InlineData("Stand", 1.99f, true)]
    [InlineData("Stand", 2, false)]
    [InlineData("Trampoline", 3.49f, true)]
    [InlineData("Trampoline", 3.5f, false)]
    public void A_character_finds_a_microphone_or_trampoline_only_within_its_range(string template, float distance, bool isFound)
    {
        var place = Put(template, 0);
        var ann = Put("Ann", 0).Get<Character>()!;
        ann.Object.Position = place.Position + new Vector3(distance, 0, 0);
        // The two lookups return different types, so the result is held as a Component and one
        // assertion serves both.
        Component? found = template == "Stand" ? MicList.FindNearbyMic(ann) : InteractionPointsList.FindNearbyInteractionPoint(ann);
        Assert.Equal(isFound, found is not null);
    }

    [Fact]
    public void Only_one_character_sings_at_each_microphone()
    {
        var near = Put("Stand", 0);
        var far = Put("Stand", 1.5f);
        var ann = Put("Ann", -5);
        var ben = Put("Ben", -6.5f);
        // Ann lands 0.5 from the near stand and 2 from the far one, which is just out of range.
        room.Drag(ann, new Vector2(-0.5f, -3));
        room.Run(2);
        Assert.Equal(GetRoundedPosition(near.Child("Behind")!), GetRoundedPosition(ann));
        Assert.Contains(
            ann.Get<Diary>()!.Lines, static line => line is "Introduction" or "MicDialogue1" or "MicDialogue2" or "MicDialogue3");

        // Ben is dropped right at the near stand, with the far one 1.5 away. He ends up at the far
        // one because Ann has taken the nearer.
        room.Drag(ben, new Vector2(0, -2.9f));
        room.Run(2);
        Assert.Equal(GetRoundedPosition(far.Child("Behind")!), GetRoundedPosition(ben));
        // No Run follows, so the near stand has to be free as soon as the drag is over.
        room.Drag(ann, new Vector2(-6, -3));
        Assert.True(near.Get<Mic>()!.IsAvailable);
        ben.Active = false; // as when the player deletes the character
        Assert.True(far.Get<Mic>()!.IsAvailable);
        // Ben is made active again so that destroying an active character is tested separately
        // from hiding one.
        ben.Active = true;
        ben.Destroy();
        room.Run(0.1);
        Assert.True(far.Get<Mic>()!.IsAvailable);
    }

    [Fact]
    public void A_microphone_that_was_moved_away_from_its_singer_can_be_used_by_others()
    {
        var stand = Put("Stand", 0);
        room.Drag(Put("Ann", -5), new Vector2(-0.5f, -3));
        room.Run(2);
        // Without this check, the test would also pass if Ann had not started to sing at all.
        Assert.False(stand.Get<Mic>()!.IsAvailable);
        // No frame runs between the move and the next check, so IsAvailable has to notice the new
        // distance by itself.
        stand.Position += new Vector3(4, 0, 0);
        Assert.True(stand.Get<Mic>()!.IsAvailable);
    }

    [Theory]
    [InlineData("Dad", 1)]
    [InlineData("Vessa", 1)]
    [InlineData("Vessa", 1.4f)]
    [InlineData("Baby", 1)]
    public void The_microphone_stand_adjusts_to_the_height_of_the_singers_mouth(string name, float scale)
    {
        var stand = Put("MicStand", 0);
        // The stand is scaled before the singer arrives, so the adjustment has to work with an
        // enlarged stand too.
        stand.LocalScale *= scale;
        var singer = Put(name, -5);
        room.Drag(singer, new Vector2(0, -2.9f));
        room.Run(1.5);
        // Both heights are world coordinates, which makes them comparable whatever the scale of
        // the stand. The ball may be up to 0.3 above or below the mouth.
        var ball = stand.Child("Main/Head")!.Position.Y;
        var mouth = singer.FindBelow<Mouth>()!.Object.Position.Y;
        Assert.InRange(ball - mouth, -0.3f, 0.3f);
    }

    [Fact]
    public void A_microphone_stand_is_no_longer_drawn_in_front_after_the_singer_has_left()
    {
        var stand = Put("MicStand", 0).FindBelow<Sprite>()!;
        var layer = stand.Layer;
        var ann = Put("Ann", -5);
        room.Drag(ann, new Vector2(0, -2.9f));
        room.Run(1.5);
        // Proves that singing changes the layer; otherwise the final comparison would hold even if
        // nothing had happened.
        Assert.NotEqual(layer, stand.Layer);
        room.Drag(ann, new Vector2(-6, -3));
        room.Run(1.5);
        Assert.Equal(layer, stand.Layer);
    }

    [Fact]
    public void A_character_uses_a_nearby_trampoline_until_the_trampoline_is_hidden()
    {
        var trampoline = Put("Trampoline", 0);
        var ann = Put("Ann", -5);
        room.Drag(ann, new Vector2(-1, -3));
        room.Run(2);
        Assert.Contains("Trampoline", ann.Get<Diary>()!.Lines);

        // Collects the notifications in the order of their arrival. The comparison below is
        // sensitive to order, so the static event has to come before that of the object, and both
        // during the assignment to Active.
        var notifications = new List<string>();
        InteractionPoint.OnDisabledEvent += _ => notifications.Add("static event");
        trampoline.Get<InteractionPoint>()!.onDisabledEvent += () => notifications.Add("event of the object");
        trampoline.Active = false;
        Assert.Equal(["static event", "event of the object"], notifications);
        Assert.Null(InteractionPointsList.FindNearbyInteractionPoint(ann.Get<Character>()!));
    }

    [Fact]
    public void Touch_input_is_disabled_only_during_a_camera_flight()
    {
        var camera = Camera.Main!.Object;
        var flight = camera.Get<MoveToPosition>()!;
        var pan = camera.Get<Pan>()!;
        var input = InputHandler.Instance!;
        bool[] GetSwitches() => [input.EnableInputs, pan.enableXAxis, pan.enableYAxis];
        camera.FindAbove<CameraZoom>()?.Zoom();
        room.Run(2);
        // The switches are recorded rather than assumed to be on, since the test is about
        // restoring whatever was set before.
        var before = GetSwitches();

        flight.MoveTo(new Vector3(2, 1, -10));
        room.Run(0.1);
        Assert.Equal([false, false, false], GetSwitches());
        flight.MoveTo(new Vector3(-2, 0, -10)); // a new goal before the camera has reached the old one
        room.Run(0.1);
        flight.Stop();
        // When the second flight began, the switches were already off. Had it recorded those
        // values as the ones to restore, input would stay disabled here.
        Assert.Equal(before, GetSwitches());

        // The goal at x = 100 can't be reached. The flight has to end at the camera's bound all
        // the same, or input would remain off.
        flight.MoveTo(new Vector3(100, 0, -10)); // the camera stops at the edge of the room
        room.Run(4);
        Assert.Equal((pan.MaxCameraBounds.X, true), (camera.Position.X, input.EnableInputs));
    }

    /// <summary>
    /// Rounds to hundredths, so tiny differences from walking don't matter, and leaves out z, which
    /// may differ between a singer and the place behind the stand.
    /// </summary>
    private static Vector2 GetRoundedPosition(SceneObject item) => new(MathF.Round(item.Position.X, 2), MathF.Round(item.Position.Y, 2));

    private SceneObject Put(string name, float x) => room.Put(name, x, -3);
}
