/*
 * Checks what a doll wears and which pictures its parts show, from dressing and layered outfits to
 * hats, copies, drawing order and rigs added later. Tests either create an Actor from a short text
 * or put a Doll on a plain object with CreateOn. They then change clothes through the Doll, run
 * frames where an animation or the renderer has to catch up, and read the pictures by part name.
 * The headless game provides the stage content and collects the reported problems.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Tests.Animation;
using Workshop.Film;

namespace Engine.Tests.Dolls;

public sealed class DollTests : IDisposable
{
    /// <summary>
    /// Created before each test and disposed after it, because the tests use the engine's static
    /// state, such as AnimationLibrary, Renderer and Animators.
    /// </summary>
    private readonly HeadlessGame game = new(options: new GameOptions { ContentFolders = [MeasuredTests.GetPath("../Animation/stage")] });

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_copy_of_a_doll_keeps_its_clothes_and_not_the_pictures_of_a_clip()
    {
        var doll = new Actor("vessa; 0 HugFriend").Object;
        doll.Get<Doll>()!.WearOutfit("jacket");
        doll.Get<Doll>()!.Wear("shoe", "sneakers");
        doll.Get<Doll>()!.Dye("skin", Color.Black);
        doll.Get<Animator>()!.SetTrigger("HugFriend");
        // Stops in the middle of the clip, while it shows a sleeping face and a bent sleeve that
        // the doll does not wear.
        game.Run(1.2);
        Assert.Equal(
            ("people/vessa/face_asleep", "people/child/sleeve_left_jacket_bent"),
            (GetPicture(doll, "face"), GetPicture(doll, "sleeve_right")));
        // The garment shown comes from the clip and the garment worn from the doll. Only the
        // latter may pass to a copy.
        Assert.Equal(("asleep", "idle"), (doll.Get<Doll>()!.GetShownGarment("face"), doll.Get<Doll>()!.GetWornGarment("face")));

        var copy = doll.Copy();
        // The copy's pictures are read after a frame, so the animator has had its turn and cannot
        // bring the clip's pictures back unnoticed.
        game.RunFrame();

        Assert.Equal("people/vessa/face_idle", GetPicture(copy, "face"));
        Assert.Equal("people/child/sleeve_right_jacket", GetPicture(copy, "sleeve_right"));
        Assert.Equal("people/child/shoe_left_sneakers", GetPicture(copy, "shoe_left"));
        Assert.Equal(Color.Black, FindPart(copy, "head").Get<Sprite>()!.Tint);
        // A copy that created its parts anew on top of the copied ones would have more components
        // than the doll. Inactive ones count too.
        Assert.Equal(doll.AllBelow<Component>(true).Count, copy.AllBelow<Component>(true).Count);
    }

    [Fact]
    public void Putting_on_an_outfit_replaces_single_clothes()
    {
        var doll = new Actor("vessa").Object;
        doll.Get<Doll>()!.Wear("shoe", "sneakers");
        doll.Get<Doll>()!.WearOutfit("jacket");
        game.RunFrame();
        Assert.NotEqual("people/child/shoe_left_sneakers", GetPicture(doll, "shoe_left"));
    }

    [Fact]
    public void The_highest_layer_of_clothes_is_visible_regardless_of_dressing_order()
    {
        var doll = new Actor("vessa").Object;
        var clothes = doll.Get<Doll>()!;
        // The higher layer is put on first, so the clogs and trainers of layer 2 must stay hidden
        // under the boots.
        clothes.Dress(4, new Dictionary<string, string?> { ["shoe"] = "boots" });
        clothes.Dress(2, new Dictionary<string, string?> { ["torso"] = "jacket", ["shoe"] = "clogs", ["headgear"] = "crown" });
        // Dressing a layer again replaces all of it: the crown is not named this time, so the
        // headgear falls back to the bobbles of the doll's own outfit.
        clothes.Dress(2, new Dictionary<string, string?> { ["torso"] = "hoodie", ["shoe"] = "trainers" });
        Assert.Equal(
            ("hoodie", "boots", "bobbles", null),
            (clothes.GetWornGarment("torso"), clothes.GetWornGarment("shoe_left"),
                clothes.GetWornGarment("headgear"), clothes.GetWornGarment("sleeve_left")));

        // Removing layers one by one uncovers what lies beneath: boots, then trainers, then
        // sneakers. This also proves that hidden clothes are copied.
        var copy = doll.Copy().Get<Doll>()!;
        copy.Dress(4, null);
        Assert.Equal(("hoodie", "trainers"), (copy.GetWornGarment("torso"), copy.GetWornGarment("shoe_left")));
        copy.Dress(2, null);
        Assert.Equal(("dress", "sneakers"), (copy.GetWornGarment("torso"), copy.GetWornGarment("shoe_left")));
        // Undressing the copy must not change the original, so the two may not share their layers.
        Assert.Equal("boots", clothes.GetWornGarment("shoe_left"));
    }

    [Fact]
    public void Other_sprites_are_never_drawn_between_the_parts_of_a_doll()
    {
        var doll = new SceneObject("Vessa");
        Doll.CreateOn(doll, "vessa");
        var ball = new SceneObject("Ball").Add<Sprite>(ball =>
        {
            ball.Picture = Drawing.DrawingFixture.MakePicture(Color.Black);
            // The ball gets an order of its own to tempt the renderer to sort it in among the
            // limbs.
            ball.Order = 5;
        });

        game.RunFrame();
        var limbs = doll.AllBelow<Sprite>();
        var places = Renderer.DrawingOrder.Select((drawn, place) => (drawn, place)).Where(entry => limbs.Contains(entry.drawn))
            .Select(entry => entry.place).ToList();

        // The limbs are drawn without a gap if the span of their places equals their count. Three
        // limbs at places 4, 5 and 6 give 6 - 4 + 1 = 3, and a ball between them would make it 4.
        Assert.Equal(limbs.Count, places[^1] - places[0] + 1);
        // Without this, the test would also pass if the ball were not drawn at all.
        Assert.Contains(ball, Renderer.DrawingOrder);
    }

    [Fact]
    public void A_hat_changes_the_hair_to_the_picture_that_fits_under_the_hat()
    {
        var doll = new Actor("vessa").Object;
        doll.Get<Doll>()!.Wear("hair_front", "tousled");
        game.RunFrame();
        Assert.Equal("people/child/hair_front_tousled", GetPicture(doll, "hair_front"));
        doll.Get<Doll>()!.Wear("headgear", "hat");
        game.RunFrame();
        Assert.Equal("people/child/hair_front_tousled_hat", GetPicture(doll, "hair_front"));
    }

    [Fact]
    public void Removing_a_hat_restores_the_hair_picture_even_without_an_animator()
    {
        var doll = new SceneObject("Vessa");
        var clothes = Doll.CreateOn(doll, "vessa");
        clothes.Wear("hair_front", "tousled");
        clothes.Wear("headgear", "hat");
        // No frame runs in this test, so Wear itself must update the hair, both when the hat comes
        // and when it goes.
        Assert.Equal("people/child/hair_front_tousled_hat", GetPicture(doll, "hair_front"));
        clothes.Wear("headgear", "bobbles");
        Assert.Equal("people/child/hair_front_tousled", GetPicture(doll, "hair_front"));
    }

    [Fact]
    public void An_arm_without_pictures_still_has_its_hand_at_the_grip_point_of_the_rig()
    {
        // Used for the head and the left arm alike. Its empty "pictures" leave only the joint and
        // the grip to place the hand.
        const string limb = """{ "parent": "neck", "joint": [30, 10], "order": 1, "pictures": {}, "grip": [20, 50] }""";
        AnimationLibrary.AddRig("photos", $$"""
            {
              "bodies": { "photo": { "parts": {
                "neck": { "above_ground": 100, "order": 1, "pictures": {} }, "head": {{limb}}, "arm_left": {{limb}}, "hand_left": {}
              } } },
              "characters": { "photo": { "body": "photo", "outfit": "" } }
            }
            """);

        var doll = new SceneObject("Photo");
        Doll.CreateOn(doll, "photo");
        // In hundredths of a unit, x is joint 30 + grip 20 = 50, and y is the neck's height 100 -
        // joint 10 - grip 50 = 40, which gives (0.5, 0.4).
        Assert.Equal(0, Vector2.Distance(new Vector2(0.5f, 0.4f), FindPart(doll, "hand_left").Position.Flat()), 0.001f);
    }

    [Fact]
    public void A_pack_can_add_clothes_for_the_bodies_of_the_game()
    {
        // The rig names a body that exists already and must be merged into it. The dress worn at
        // the end shows that the body keeps its other torso pictures.
        AnimationLibrary.AddRig("rig.json", """
            { "bodies": { "child": { "parts": {
              "torso": { "pictures": { "oilskin": { "file": "child/torso_jacket.svg", "pivot": [49, -1] } } }
            } } } }
            """);
        var doll = new SceneObject("Vessa");
        var clothes = Doll.CreateOn(doll, "vessa");
        clothes.Wear("torso", "oilskin");
        Assert.Equal("people/child/torso_jacket", GetPicture(doll, "torso"));
        clothes.Wear("torso", "dress");
        Assert.Equal("people/child/torso_dress", GetPicture(doll, "torso"));
    }

    [Theory]
    [InlineData("\"outfit\": \"jakket\"", "There is no outfit \"jakket\" for the body \"child\"")]
    [InlineData("\"outfit\": \"jacket\", \"wear\": { \"headgear\": \"cronw\" }", "There is no picture \"cronw\" for headgear")]
    public void Clothes_that_do_not_exist_are_reported(string clothes, string problem)
    {
        // The second case names a valid outfit, so its only mistake is the headgear. The rig is a
        // single line of text, hence "rig.json:1".
        AnimationLibrary.AddRig("rig.json", $$"""
            { "characters": { "tom": { "head": "vessa", "body": "child", "skin": "#FFFFFF", "hair": "#FFFFFF", {{clothes}} } } }
            """);
        Doll.CreateOn(new SceneObject("Tom"), "tom");
        Assert.Contains($"rig.json:1: {problem}", game.Problems);
    }

    [Fact]
    public void Animating_twelve_characters_and_a_hundred_items_allocates_no_memory()
    {
        // Each round adds two characters, which makes twelve, and every second one of the hundred
        // blocks floats.
        for (var i = 0; i < 6; i++) _ = (new Actor("vessa; 0.1 WaveFriend"), new Actor("maya"));
        for (var i = 0; i < 100; i++) _ = new Actor(i % 2 == 0 ? "block" : "block with=Float");
        // Runs long enough beforehand that caches and buffers filled on first use do not count in
        // the measurement.
        game.Run(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        // Only the animators are advanced, so what the rest of a frame allocates is not measured.
        // The counter covers this thread alone.
        for (var frame = 0; frame < 300; frame++) Animators.Advance();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Looks through inactive parts too, as a part may be hidden, and throws if the doll has no
    /// part of that name.
    /// </summary>
    private static SceneObject FindPart(SceneObject doll, string name) =>
        doll.AllBelow<Layered>(true).First(part => part.Name == name).Object;

    private static string GetPicture(SceneObject doll, string part) => FindPart(doll, part).Get<Sprite>()!.Picture!.Key;
}
