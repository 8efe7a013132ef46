using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class LifeTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public LifeTests() => Diary.Begin();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_component_is_created_and_enabled_at_once_and_started_before_its_first_step()
    {
        new SceneObject("Cup").Add<Busy>();
        Assert.Equal(["Cup created", "Cup enabled"], Diary.Read());

        game.RunFrame();
        Assert.Equal(["Cup started", "Cup step", "Cup step", "Cup frame", "Cup late"], Diary.Read());
    }

    [Fact]
    public void Components_of_an_object_that_was_never_active_are_never_created()
    {
        var cup = new SceneObject("Cup") { Active = false };
        cup.Add<Diary>();
        game.RunFrame();
        cup.Destroy();
        game.RunFrame();

        Assert.Empty(Diary.Read());
    }

    [Fact]
    public void Activating_an_object_creates_its_components_at_once_and_only_once()
    {
        var shelf = new SceneObject("Shelf") { Active = false };
        new SceneObject("Cup", shelf).Add<Diary>();
        new SceneObject("Lid", shelf) { Active = false }.Add<Diary>();
        shelf.Add<Diary>();

        shelf.Active = true;
        Assert.Equal(["Shelf created", "Cup created", "Shelf enabled", "Cup enabled"], Diary.Read());
        game.RunFrame();
        Assert.Equal(["Shelf started", "Cup started"], Diary.Read());

        shelf.Active = false;
        Assert.Equal(["Shelf disabled", "Cup disabled"], Diary.Read());
        shelf.Active = true;
        game.RunFrame();
        Assert.Equal(["Shelf enabled", "Cup enabled"], Diary.Read());
    }

    [Fact]
    public void Activating_an_object_creates_but_does_not_enable_a_disabled_component()
    {
        var cup = new SceneObject("Cup") { Active = false };
        var diary = cup.Add<Busy>();
        diary.Enabled = false;

        cup.Active = true;
        game.RunFrame();
        Assert.Equal(["Cup created"], Diary.Read());

        diary.Enabled = true;
        Assert.Equal(["Cup enabled"], Diary.Read());
        game.RunFrame();
        Assert.Equal("Cup started", Diary.Read()[0]);
    }

    [Fact]
    public void A_component_enabled_during_a_step_is_started_before_its_first_step()
    {
        var waker = new SceneObject("Waker").Add<Busy>();
        var sleeper = new SceneObject("Sleeper").Add<Busy>();
        sleeper.Enabled = false;
        game.RunFrame();
        Diary.Read();
        Diary.Written += (line, _) => sleeper.Enabled |= line == "Waker step";

        game.RunFrame();

        var sleeperLines = Diary.Read().Where(line => line.StartsWith("Sleeper")).ToList();
        Assert.Equal(["Sleeper enabled", "Sleeper started"], sleeperLines.Take(2));
        Assert.Contains("Sleeper step", sleeperLines);
        Assert.NotNull(waker);
    }

    [Fact]
    public void Deactivating_an_object_during_a_frame_skips_its_remaining_updates()
    {
        new SceneObject("First").Add<Busy>();
        var second = new SceneObject("Second");
        second.Add<Busy>();
        Diary.Written += (line, _) => second.Active &= line != "First frame";

        game.RunFrame();

        Assert.DoesNotContain("Second frame", Diary.Read());
    }
}
