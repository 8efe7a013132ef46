/*
 * Disturbs tutorials with random input and then checks that a scripted player can still complete
 * them. RandomGames.Play hands a seed to each test, and the random choices made here come from one
 * Random created with it, so the seed in a failure message identifies the game. A game consists of
 * visits full of random moves, after which screens are closed and the game may be restarted.
 * Helpers then finish the tutorial, and the test checks the saved progress and that the world
 * responds to touches again.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Storing;
using Game.App.Touch;
using Game.Guided;
using Game.Guided.Talking;
using Game.PlaceTutorials;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Guided;

/// <summary>
/// Taps anywhere, drags items, goes back and quits while tutorials are running.
/// Afterwards, a player must still be able to complete each tutorial.
/// </summary>
public sealed class RandomTutorialTests
{
    private const string Classroom = "Serialized_Classroom";
    private const string House = "Serialized_DIY_House_EmptyHouse";
    private const int Visits = 5;
    /// <summary>
    /// With 5 visits this makes up to 150 moves in a game.
    /// </summary>
    private const int MovesAVisit = 30;

    [Fact]
    public void The_introduction_can_be_completed_after_random_input() => RandomGames.Play(few: 3, many: 200, PlayIntroduction);

    /// <summary>Plays a tutorial that asks for an item to be put in its place.</summary>
    [Fact]
    public void A_tutorial_about_an_item_can_be_completed_after_random_input()
    {
        RandomGames.Play(few: 3, many: 200, seed =>
        {
            var random = new Random(seed);
            using var game = new HeadlessGame(
                new DollsHouse(),
                new GameOptions { Scene = Classroom, ContentFolders = [Playroom.GetPath("classroom"), Playroom.GameContent] });
            // Random input may complete the tutorial by itself; further visits would then have
            // nothing left to disturb.
            for (var visit = 0; visit < Visits && !HasFinished; visit++)
            {
                game.Play($"scene {Classroom}");
                // A move can lead out of the classroom. The visit then ends, and the next one
                // loads the classroom again.
                for (var move = 0; move < MovesAVisit && Scenes.Active.Name == Classroom; move++)
                {
                    // This may start a change of scene, which is why the scene is checked once
                    // more before a ball is put down.
                    MakeRandomMove(game, random);
                    // A ball needs a floor, which other places don't have.
                    if (random.Next(6) == 0 && !Scenes.IsChanging && Scenes.Active.Name == Classroom)
                        Scenes.First<StepByStepTutorial>()?.CompleteStepWith(Put("Ball"));
                    // Removes the tutorial's item, as if it had been eaten or thrown away.
                    if (random.Next(8) == 0 && Scenes.First<StepByStepTutorial>()?.LastItem is { } item) item.Destroy();
                    // Waits of up to 0.8 seconds let the next move fall into different moments of
                    // speech and animation.
                    game.Run(random.NextDouble() * 0.8);
                }
                CloseScreens(game);
                // Restarts after every visit, so a tutorial that was cut off has to begin properly
                // from saved progress.
                game.Restart();
            }
            FinishTutorial(game);
            // Being finished isn't enough: a tutorial that ended badly could leave input disabled,
            // the camera held or the attention queue taken.
            Assert.True(HasFinished && InputHandler.Instance!.EnableInputs && !Pan.Holds.Any && !AttentionQueue.IsTaken, $"in game {seed}");
            Assert.Empty(game.Problems);
        });
    }

    [Fact]
    public void The_furnishing_tutorial_can_be_completed_after_random_input()
    {
        RandomGames.Play(few: 3, many: 200, seed =>
        {
            var random = new Random(seed);
            using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = House, ContentFolders = [Playroom.GameContent] });
            // Marks three other tutorials as finished, so that they don't stand between the player
            // and the one about placement.
            TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.DiyHouseIntroduction);
            TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CharacterPicker);
            TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.DiyHouseBGTutorial);
            for (var visit = 0; visit < Visits; visit++)
            {
                game.Play($"scene {House}");
                for (var move = 0; move < MovesAVisit && Scenes.Active.Name == House; move++)
                {
                    if (random.Next(10) == 0) Furnish();
                    MakeRandomMove(game, random);
                    game.Run(random.NextDouble() * 0.8);
                }
                CloseScreens(game);
                // About a third of the visits end with a restart. The others go on in the same
                // session, where anything a broken-off tutorial left in memory is still present.
                if (random.Next(3) == 0) game.Restart();
            }
            game.Play($"scene {House}, wait 0.5");
            // Whatever still runs is finished first. Furnish then gives the placement tutorial its
            // occasion, in case random moves never did, and the second call finishes what that
            // started.
            FinishTutorials(game);
            Furnish();
            game.Run(0.5);
            FinishTutorials(game);
            CloseScreens(game);
            Assert.True(
                TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Placement),
                $"The tutorial about placing furniture wasn't finished in game {seed}");
            Assert.True(
                InputHandler.Instance!.EnableInputs && !Pan.Holds.Any && !AttentionQueue.IsTaken,
                $"The world doesn't respond to touches in game {seed}");
            Assert.Empty(game.Problems);
        });

        // Does nothing while the scene changes or if it has no placer, so it can be called at any
        // time.
        static void Furnish()
        {
            if (!Scenes.IsChanging && Scenes.First<StaticObjectPlacer>() is { } placer)
                placer.ShowIntermediateSceneFor(DiyCreatorList.Create(DiyObjectType.Furniture, "Table")!, isNew: true);
        }
    }

    /// <summary>Does all that tutorials ask for, until none is running.</summary>
    private static void FinishTutorials(HeadlessGame game)
    {
        // Looks for a running tutorial anew in each round, since the end of one may start another.
        // The limit of 40 rounds is shared by them all.
        for (var touches = 0; Scenes.All<StepByStepTutorial>().Find(static tutorial => tutorial.IsRunning) is { } tutorial; touches++)
        {
            Assert.True(touches < 40, $"{tutorial.Path} never ends; it points at {Scenes.First<Spotlight>()?.Target?.Path}");
            // Talk goes first, then the target of the spotlight. With neither, the round just
            // waits half a second but still counts, so a tutorial that asks for nothing fails too.
            if (IsTalking && Scenes.Named("Guides")!.Child("Next") is { IsActive: true }) game.Play("tap Guides/Next");
            else if (Scenes.First<Spotlight>()?.Target is { Frame: not null } target)
                TouchTargets.Tap(game, Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(target)));
            game.Run(0.5);
        }
    }

    /// <summary>
    /// Asks the saved progress and not the tutorial in the scene, so the answer is still right
    /// after a restart.
    /// </summary>
    private static bool HasFinished => TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Ball);

    private static void FinishTutorial(HeadlessGame game)
    {
        // Loads the classroom even if nothing is left to do, so the checks that follow see a
        // freshly entered scene.
        game.Play($"scene {Classroom}, wait 0.5");
        if (HasFinished) return;
        SkipTalk(game);
        game.Play("wait 0.3, tap Interface/Everybody, wait 1, key Escape, wait 0.5");
        // Tries up to five places, x = -4, -2, 0, 2 and 4. It stops once the guides talk, the sign
        // that the ball was accepted, or once the tutorial no longer runs.
        for (var x = -4; x <= 4 && Scenes.First<StepByStepTutorial>() is { IsRunning: true } tutorial && !IsTalking; x += 2)
        {
            var ball = Put("Ball", x);
            // Gives the drag command a name of its own, as balls from other sources may lie
            // around.
            ball.Name = "NewBall";
            tutorial.CompleteStepWith(ball);
            game.Play("wait 2, drag NewBall to Spot, wait 2");
            if (!IsTalking) ball.Destroy(); // the ball was behind something else; the next one lies elsewhere
            game.Run(0.5);
        }
        SkipTalk(game);
        game.Run(0.5);
    }

    /// <summary>
    /// Places a copy and tells it that it has spawned. The template must have a Draggable,
    /// otherwise this throws.
    /// </summary>
    private static SceneObject Put(string template, float x = 0)
    {
        var item = Assets.Get<SceneObject>(template).Copy(new Vector3(x, 0, 0));
        item.Get<Draggable>()!.Spawned();
        return item;
    }

    private static void PlayIntroduction(int seed)
    {
        var random = new Random(seed);
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Main", ContentFolders = [Playroom.GameContent] });
        for (var visit = 1; visit <= Visits; visit++)
        {
            // One visit in three begins in Main, the others in grandma's house, where the
            // introduction is completed at the end.
            game.Play(random.Next(3) == 0 ? "scene Main" : "scene Serialized_GrandmaUpstairs");
            // Unlike in the other tests, moves continue in whatever scene they lead to.
            for (var move = 0; move < MovesAVisit; move++)
            {
                MakeRandomMove(game, random);
                game.Run(random.NextDouble() * 0.8);
            }
            CloseScreens(game);
            if (random.Next(3) == 0) game.Restart();
        }
        var where = $"in game {seed}";
        game.Play("scene Serialized_GrandmaUpstairs, wait 0.5");
        // If the introduction is still open, its remaining lines are tapped away here, which has
        // to be enough to complete it.
        SkipTalk(game);
        Assert.True(
            TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Introduction), $"The introduction wasn't finished {where}");
        Assert.True(
            InputHandler.Instance!.EnableInputs && !Pan.Holds.Any && !AttentionQueue.IsTaken,
            $"The world doesn't respond to touches {where}");
        game.Play("tap Interface/Home, wait 5");
        // If grandma's rooms have only opened now, the guides talk about that first.
        if (Scenes.Named("AllOpen")?.Get<DialogueManager>() is { IsTalking: true }) game.Play("tap AllOpen/Anywhere, wait 0.3");
        // Walks out through the plan and into grandma's house again, to show that the way is open
        // and not just that progress was saved.
        game.Play("tap Plan/Sheet/Sign, expect scene Main, wait 1, tap Grandma, wait 1, expect visible Kitchen");
        Assert.Empty(game.Problems);
    }

    /// <summary>Closes all screens, since none has a way out of the place.</summary>
    private static void CloseScreens(HeadlessGame game)
    {
        // Gives screens that are just opening, or a change of scene that has just begun, time to
        // show before the loop looks for them.
        game.Run(1);
        // Several screens can be open, so Escape is repeated. It stops when the scene changes,
        // since the key is no longer needed for screens that are left behind.
        while (!Scenes.IsChanging && !LoadingScreen.IsAnyShown && Scenes.All<IDialog>().Exists(static dialog => dialog.IsOpen))
            game.Play("key Escape, wait 0.5");
    }

    /// <summary>
    /// The name matters: other dialogues, such as AllOpen, have their own button, and SkipTalk taps
    /// the one in Guides.
    /// </summary>
    private static bool IsTalking => Scenes.All<DialogueManager>().Exists(static guides => guides.IsTalking && guides.Name == "Guides");

    private static void SkipTalk(HeadlessGame game)
    {
        while (IsTalking) game.Play("tap Guides/Next, wait 0.3");
    }

    private static void MakeRandomMove(HeadlessGame game, Random random)
    {
        // Skips the move during a change of scene; callers still let time pass, so the change can
        // complete.
        if (Scenes.IsChanging || LoadingScreen.IsAnyShown) return;
        // Of the numbers 0 to 7, one goes back, two drag, two tap a random pixel and three tap a
        // control.
        switch (random.Next(8))
        {
            case 0:
                game.Play("key Escape");
                break;
            case 1 or 2:
                game.Press(TouchTargets.RandomPixel(random));
                // Time passes between press, move and release, so the game sees a drag and not a
                // single jump.
                game.Run(0.2);
                game.MoveTo(TouchTargets.RandomPixel(random));
                game.Run(0.2);
                game.Release();
                break;
            case 3 or 4:
                TouchTargets.Tap(game, TouchTargets.RandomPixel(random));
                break;
            default:
                // Random pixels would often miss small buttons, so controls are picked directly.
                // They are looked up for each move, because screens come and go. An empty list has
                // to be left out, as index 0 would be out of range.
                var controls = TouchTargets.FindControls();
                if (controls.Count == 0) break;
                var control = controls[random.Next(controls.Count)].Object;
                TouchTargets.Tap(game, Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(control)));
                break;
        }
    }
}
