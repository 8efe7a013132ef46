/*
 * Plays the full game through scripts of taps and waits, and reads the result from the skins in
 * the scene. The constructor creates a new scene named Castle, so each test begins with the page
 * for the first look open. The tests then choose, roll and reset looks there, or leave and come
 * back to see that the choice was kept.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Characters;
using Game.Tests.App;

namespace Game.Tests.UserScenes;

/// <summary>Tests the page on which a player chooses the first look of a new scene.</summary>
public sealed class FirstLookTests : IDisposable
{
    private const string Panel = "FirstLook/Sheet/Panel/";

    private readonly FullGame town = new();

    public FirstLookTests() => town.Play("""
        scene Main, tap ToScenes, wait 0.5, tap New, wait 0.7, type Castle
        tap Submit, expect scene Serialized_DIY_Scene, wait 0.7
        """);

    public void Dispose() => town.Dispose();

    [Fact]
    public void A_random_look_is_kept_until_reset()
    {
        Assert.Equal("Flowers, Planks", GetLook());
        town.Play($"tap {Panel}Indoor/Roll, wait 0.1");
        // The result of a roll can't be known in advance, so it is remembered and compared after a
        // visit to the Outdoor card.
        var rolled = GetLook();
        town.Play($"tap {Panel}Outdoor/Card, wait 0.1");
        Assert.Equal("Meadow, Grass", GetLook());
        town.Play($"tap {Panel}Indoor/Card, wait 0.1");
        Assert.Equal(rolled, GetLook());
        town.Play($"tap {Panel}Indoor/Reset, wait 0.1");
        Assert.Equal("Flowers, Planks", GetLook());

        // The Blank card shows its state by its word, which a roll changes to Colored and a reset
        // changes back.
        town.Play($"tap {Panel}Blank/Card, wait 0.1, tap {Panel}Blank/Roll, wait 0.1");
        Assert.Equal("Colored", Scenes.Named("Blank")!.Child("Word")!.Get<Label>()!.Text);
        town.Play($"tap {Panel}Blank/Reset, wait 0.1");
        Assert.Equal("Blank", Scenes.Named("Blank")!.Child("Word")!.Get<Label>()!.Text);
    }

    /// <summary>This also holds if the player leaves without an answer. The look that was shown last is kept.</summary>
    [Theory]
    [InlineData("tap " + Panel + "Yes, wait 0.5, tap Home, expect scene Main")]
    [InlineData("key Escape, wait 0.5, tap Home, expect scene Main")]
    [InlineData("restart, scene Main, tap ToScenes")]
    public void The_first_look_of_a_new_scene_is_asked_for_only_once(string end)
    {
        // Whichever way the page is left, the script ends where the scene's card can be tapped. On
        // return the page must stay away and the Outdoor look must still be there.
        town.Play($"""
            tap {Panel}Outdoor/Card, wait 0.1, {end}, wait 0.5, tap OwnSceneCard
            expect scene Serialized_DIY_Scene, wait 0.7, expect gone FirstLook/Sheet
            """);
        Assert.Equal("Meadow, Grass", GetLook());
    }

    /// <summary>
    /// Joins the skins of walls and ground, for example "Meadow, Grass".
    /// </summary>
    private static string GetLook() => $"{GetSkin("Walls")}, {GetSkin("Ground")}";

    private static string GetSkin(string part) =>
        Scenes.All<Reskinner>().Find(reskinner => reskinner.Name == part)!.CurrentSkin!.Name;
}
