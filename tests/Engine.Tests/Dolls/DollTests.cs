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
    private readonly HeadlessGame game = new(options: new GameOptions { ContentFolders = [MeasuredTests.Beside("../Animation/stage")] });

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_copy_wears_what_the_doll_was_given_whatever_a_clip_just_showed()
    {
        var doll = new Actor("vessa; 0 HugFriend").Object;
        doll.Get<Doll>()!.WearOutfit("jacket");
        doll.Get<Doll>()!.Wear("shoe", "sneakers");
        doll.Get<Doll>()!.Dye("skin", Color.Black);
        doll.Get<Animator>()!.SetTrigger("HugFriend");
        game.Run(1.2);
        Assert.Equal(("people/vessa/face_asleep", "people/child/sleeve_left_jacket_bent"), (Picture(doll, "face"), Picture(doll, "sleeve_right")));
        Assert.Equal(("asleep", "idle"), (doll.Get<Doll>()!.Shown("face"), doll.Get<Doll>()!.Worn("face")));

        var copy = doll.Copy();
        game.RunFrame();

        Assert.Equal("people/vessa/face_idle", Picture(copy, "face"));
        Assert.Equal("people/child/sleeve_right_jacket", Picture(copy, "sleeve_right"));
        Assert.Equal("people/child/shoe_left_sneakers", Picture(copy, "shoe_left"));
        Assert.Equal(Color.Black, Part(copy, "head").Get<Sprite>()!.Tint);
        Assert.Equal(doll.AllBelow<Component>(true).Count, copy.AllBelow<Component>(true).Count);
    }

    [Fact]
    public void An_outfit_takes_the_place_of_single_pieces()
    {
        var doll = new Actor("vessa").Object;
        doll.Get<Doll>()!.Wear("shoe", "sneakers");
        doll.Get<Doll>()!.WearOutfit("jacket");
        game.RunFrame();
        Assert.NotEqual("people/child/shoe_left_sneakers", Picture(doll, "shoe_left"));
    }

    [Fact]
    public void Of_clothes_in_layers_the_highest_is_seen_whichever_came_first()
    {
        var doll = new Actor("vessa").Object;
        var clothes = doll.Get<Doll>()!;
        clothes.Dress(4, new Dictionary<string, string?> { ["shoe"] = "boots" });
        clothes.Dress(2, new Dictionary<string, string?> { ["torso"] = "jacket", ["shoe"] = "clogs", ["headgear"] = "crown" });
        clothes.Dress(2, new Dictionary<string, string?> { ["torso"] = "hoodie", ["shoe"] = "trainers" });
        Assert.Equal(("hoodie", "boots", "bobbles", null), (clothes.Worn("torso"), clothes.Worn("shoe_left"), clothes.Worn("headgear"), clothes.Worn("sleeve_left")));

        var copy = doll.Copy().Get<Doll>()!;
        copy.Dress(4, null);
        Assert.Equal(("hoodie", "trainers"), (copy.Worn("torso"), copy.Worn("shoe_left")));
        copy.Dress(2, null);
        Assert.Equal(("dress", "sneakers"), (copy.Worn("torso"), copy.Worn("shoe_left")));
        Assert.Equal("boots", clothes.Worn("shoe_left"));
    }

    [Fact]
    public void Nothing_comes_between_the_limbs_of_a_doll()
    {
        var doll = new SceneObject("Vessa");
        Doll.Lay(doll, "vessa");
        var ball = new SceneObject("Ball").Add<Sprite>(ball => (ball.Picture, ball.Order) = (Drawing.Easel.Plain(Color.Black), 5));
        game.RunFrame();
        var limbs = doll.AllBelow<Sprite>();
        var places = Renderer.DrawingOrder.Select((drawn, place) => (drawn, place)).Where(entry => limbs.Contains(entry.drawn)).Select(entry => entry.place).ToList();
        Assert.Equal(limbs.Count, places[^1] - places[0] + 1);
        Assert.Contains(ball, Renderer.DrawingOrder);
    }

    [Fact]
    public void Hair_fits_under_a_hat()
    {
        var doll = new Actor("vessa").Object;
        doll.Get<Doll>()!.Wear("hair_front", "tousled");
        game.RunFrame();
        Assert.Equal("people/child/hair_front_tousled", Picture(doll, "hair_front"));
        doll.Get<Doll>()!.Wear("headgear", "hat");
        game.RunFrame();
        Assert.Equal("people/child/hair_front_tousled_hat", Picture(doll, "hair_front"));
    }

    [Fact]
    public void Hair_is_itself_again_once_the_hat_is_off_also_where_nothing_moves()
    {
        var doll = new SceneObject("Vessa");
        var clothes = Doll.Lay(doll, "vessa");
        clothes.Wear("hair_front", "tousled");
        clothes.Wear("headgear", "hat");
        Assert.Equal("people/child/hair_front_tousled_hat", Picture(doll, "hair_front"));
        clothes.Wear("headgear", "bobbles");
        Assert.Equal("people/child/hair_front_tousled", Picture(doll, "hair_front"));
    }

    [Fact]
    public void A_hand_is_where_the_rig_says_also_on_an_arm_without_pictures()
    {
        const string limb = """{ "parent": "neck", "joint": [30, 10], "order": 1, "pictures": {}, "grip": [20, 50] }""";
        Clips.AddRig("photos", $$"""
            {
              "bodies": { "photo": { "parts": { "neck": { "above_ground": 100, "order": 1, "pictures": {} }, "head": {{limb}}, "arm_left": {{limb}}, "hand_left": {} } } },
              "characters": { "photo": { "body": "photo", "outfit": "" } }
            }
            """);
        var doll = new SceneObject("Photo");
        Doll.Lay(doll, "photo");
        Assert.Equal(0, Vector2.Distance(new Vector2(0.5f, 0.4f), Part(doll, "hand_left").Position.Flat()), 0.001f);
    }

    [Fact]
    public void Twelve_people_and_a_hundred_things_play_without_leaving_garbage()
    {
        for (var i = 0; i < 6; i++) _ = (new Actor("vessa; 0.1 WaveFriend"), new Actor("maya"));
        for (var i = 0; i < 100; i++) _ = new Actor(i % 2 == 0 ? "block" : "block with=Float");
        game.Run(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 300; frame++) Animators.Advance();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static SceneObject Part(SceneObject doll, string name) => doll.AllBelow<Layered>(true).First(part => part.Name == name).Object;

    private static string Picture(SceneObject doll, string part) => Part(doll, part).Get<Sprite>()!.Picture!.Key;
}
