/*
 * Plays the introduction with random input, one game for each seed from Luck.Games, and then walks
 * the normal path to show that nothing is blocked. PlayOnce runs the visits, in which Act makes
 * one random move at a time and PutScreensAway clears up. HearOut then listens to the guides, and
 * the checks look at saved progress, input and the way back to Main. The dice are passed along
 * from PlayOnce, so a seed settles the choices of its game.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Storing;
using Game.App.Touch;
using Game.Guided;
using Game.Guided.Lessons;
using Game.Guided.Talking;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Guided;

/// <summary>Taps everywhere, pulls at things, goes back and quits while the guides speak and locks spring open. Whoever comes after can play and learn everything all the same.</summary>
public sealed class RestlessPupilTests
{
    private const int Visits = 5;
    private const int MovesAVisit = 30;

    [Fact]
    public void Nobody_is_ever_stuck_and_a_patient_child_learns_it_all_in_the_end()
    {
        foreach (var seed in Luck.Games(few: 3, many: 200)) PlayOnce(seed);
    }

    private static void PlayOnce(int seed)
    {
        var dice = new Random(seed);
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Main", ContentFolders = [Playroom.GameContent] });
        for (var visit = 1; visit <= Visits; visit++)
        {
            // Starts a third of the visits in Main, so the introduction is also interrupted by
            // leaving and returning.
            game.Play(dice.Next(3) == 0 ? "scene Main" : "scene Serialized_GrandmaUpstairs");
            for (var move = 0; move < MovesAVisit; move++)
            {
                Act(game, dice);
                // Uneven pauses of less than 0.8 seconds put moves in the middle of lines,
                // animations and loading.
                game.Run(dice.NextDouble() * 0.8);
            }
            PutScreensAway(game);
            // Without a restart, the next visit inherits what the last one left in memory; with
            // one, it has to rely on saved progress.
            if (dice.Next(3) == 0) game.Restart();
        }
        var where = $"in game {seed}";
        game.Play("scene Serialized_GrandmaUpstairs, wait 0.5");
        // Must come before the check below, since the introduction may still be waiting for its
        // last lines to be heard.
        HearOut(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Introduction), $"The hello was never heard to its end {where}");
        // Tests three separate ways in which the world could stay locked: disabled input, a held
        // camera and attention that was never given back.
        Assert.True(InputHandler.Instance!.EnableInputs && !Pan.Holds.Any && !Attention.IsTaken, $"The world is out of reach {where}");
        game.Play("tap Interface/Home, wait 5");
        // The guides may speak again when the plan opens, and would stand in the way of the tap on
        // the sign.
        HearOut(game);
        game.Play("tap Plan/Sheet/Sign, expect scene Main, wait 1, tap Grandma, wait 1, expect visible Kitchen");
        Assert.Empty(game.Complaints);
    }

    /// <summary>No screen has a way out of the place.</summary>
    private static void PutScreensAway(HeadlessGame game)
    {
        // A screen may still be opening after the last move, and would be missed without this
        // second.
        game.Run(1);
        while (!Scenes.IsChanging && !LoadingScreen.IsAnyShown && Scenes.All<IDialog>().Exists(static dialog => dialog.IsOpen)) game.Play("key Escape, wait 0.5");
    }

    /// <summary>
    /// Considers just the manager named Guides, because the button tapped here is its own.
    /// </summary>
    private static void HearOut(HeadlessGame game)
    {
        while (Scenes.All<DialogueManager>().Exists(static guides => guides.IsTalking && guides.Name == "Guides")) game.Play("tap Guides/Next, wait 0.3");
    }

    private static void Act(HeadlessGame game, Random dice)
    {
        if (Scenes.IsChanging || LoadingScreen.IsAnyShown) return;
        // Chances out of eight: one for Escape, two for a drag, two for a tap anywhere and three
        // for a button.
        switch (dice.Next(8))
        {
            case 0:
                game.Play("key Escape");
                break;
            case 1 or 2:
                game.Press(Anywhere(dice));
                game.Run(0.2);
                game.MoveTo(Anywhere(dice));
                game.Run(0.2);
                game.Release();
                break;
            case 3 or 4:
                Tap(game, Anywhere(dice));
                break;
            default:
                // Takes usable controls whose canvas is enabled, since a control on a disabled
                // canvas isn't something a player could tap.
                var buttons = Scenes.All<Control>().FindAll(static control => control.IsUsable && control.FindAbove<Canvas>() is { Enabled: true });
                if (buttons.Count == 0) break;
                var face = buttons[dice.Next(buttons.Count)].Object;
                // The center of the frame is in the object's own coordinates, so it goes through
                // the world to a pixel. Without a frame there is nothing to aim at, and the move
                // is dropped.
                if (face.Frame is { } frame) Tap(game, Camera.Main!.WorldToScreen(Vector2.Transform(frame.Area.Center, face.ToWorld)));
                break;
        }
    }

    private static void Tap(HeadlessGame game, Vector2 pixel)
    {
        game.Press(pixel);
        // Without this frame, press and release would fall together and the game would never run
        // with the finger down.
        game.RunFrame();
        game.Release();
    }

    /// <summary>
    /// NextSingle stays below 1, so the pixel stays within the screen: 0.5 and 0.25 on 1000 by 600
    /// give 500, 150.
    /// </summary>
    private static Vector2 Anywhere(Random dice) => new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size;
}
