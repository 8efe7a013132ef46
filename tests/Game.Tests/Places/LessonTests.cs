/*
 * Checks the lesson on a first visit: it holds back the player's input, ends after a touch or by
 * itself, and doesn't return after a restart. Each test loads a place, lets it run briefly, and
 * compares EnableInputs with the HasCompleted state of its FTUE. A last test checks that an item
 * lying in the place falls and can be taken.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Platform;
using Game.App.Touch;
using Game.Guided.FirstLessons;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Places;

public sealed class LessonTests
{
    [Fact]
    public void AFirstVisitBeginsWithALessonThatNeverComesAgain()
    {
        using var room = new Playroom("Serialized_Classroom");
        room.WaitForRoom();
        room.Run(1);
        var cup = Scenes.First<Draggable>()!;
        Assert.False(Scenes.First<FTUE>()!.HasCompleted);
        Assert.False(InputHandler.Instance!.EnableInputs);

        room.Drag(cup, new Vector2(-3, -3)); // the lifted finger leads on in the lesson, and that is all
        room.Run(1);
        // Unmoved at 3: the lesson has taken the whole gesture, and only the next one reaches the
        // cup.
        Assert.Equal(3, cup.Object.Position.X, 0.01f);
        Assert.True(Scenes.First<FTUE>()!.HasCompleted);

        room.Drag(cup, new Vector2(-3, -3));
        room.Run(1);
        Assert.Equal(-3, cup.Object.Position.X, 0.01f);

        room.Restart();
        // Checked without running the room further, so input must be free as soon as the restart
        // is over.
        Assert.True(InputHandler.Instance!.EnableInputs);
        Assert.Empty(room.Complaints);
    }

    [Fact]
    public void ALessonWithoutItsTeacherWaitsForAnotherVisit()
    {
        using var room = new Playroom("Serialized_Holidays");
        room.WaitForRoom();
        room.Run(1);
        Assert.Equal((true, false), (InputHandler.Instance!.EnableInputs, Scenes.First<FTUE>()!.HasCompleted));
    }

    [Fact]
    public void TheGardenBelongsToWhoeverOnlyLooksAfterAFewSeconds()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });
        // The script contains no touch, so only time can complete the lesson.
        game.Play("scene Serialized_Theme_Garden, wait 3");
        Assert.True(InputHandler.Instance!.EnableInputs);
        Assert.True(Scenes.First<FTUE>()!.HasCompleted);
    }

    [Fact]
    public void WhatNoSaveHasBroughtFallsIntoPlaceAsWell()
    {
        using var room = new Playroom("Serialized_Holidays");
        room.WaitForRoom();
        room.Run(1);
        var chalk = Scenes.All<Draggable>().Single(static thing => thing.Name == "Chalk");
        // A height below 0 after one second shows that the chalk has fallen.
        Assert.True(chalk is { CanBePickedUp: true, Object.Position.Y: < 0 });
    }
}
