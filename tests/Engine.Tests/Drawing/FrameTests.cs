/*
 * Checks what rendering a frame costs and survives: objects out of view are skipped, one failing
 * object doesn't stop the others, and repeated frames allocate nothing. DrawCounter objects record
 * their draw calls or throw on demand, while the allocation test renders straight to a surface of
 * its own.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using SkiaSharp;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class FrameTests : IDisposable
{
    private readonly DrawingFixture fixture = new();

    [Fact]
    public void Objects_outside_the_view_are_not_drawn()
    {
        // The dots reach 1 unit to each side, so these cover 8.5 to 10.5 and are partly inside the
        // view, which ends at 10. Those at 12 start at 11.
        var seen = AddDots(9.5f);
        var far = AddDots(12);
        fixture.Draw();
        var before = far.DrawCount;
        var drawn = seen.DrawCount;

        fixture.Draw();
        Assert.Equal((before, drawn + 1), (far.DrawCount, seen.DrawCount));

        far.Object.Position = default;
        fixture.Draw();
        Assert.Equal(before + 1, far.DrawCount);
    }

    [Fact]
    public void An_object_that_fails_to_draw_is_reported_and_the_others_are_drawn()
    {
        AddDots(0).Fails = true;
        // Added after the failing object, so it comes later in the tree and is drawn only if the
        // frame goes on.
        AddSquare(Red);

        fixture.Draw();

        AssertColor(Red, fixture.ColorAt(0, 0));
        Assert.Contains(fixture.Game.Problems, problem => problem.Contains("Dots.DrawCounter") && problem.Contains("out of ink"));
    }

    [Fact]
    public void Drawing_a_frame_allocates_no_memory()
    {
        using var art = new ArtFolder(
            ("card", ArtFolder.MakeSvg(100, 100, """<!-- nine-slice 20 20 20 20 --><rect width="100" height="100" fill="#F00"/>""")),
            ("wall", ArtFolder.MakeSvg(100, 100, """<rect width="100" height="100" fill="#00F"/>""")));
        AddSprite(art.Picture("card"), new Vector2(3));
        AddSprite(art.Picture("wall"), new Vector2(30, 8));
        new SceneObject("Sign").Add<Sign>();
        new SceneObject("Mask").Add<Mask>();
        var group = new SceneObject("Group").Add<SortingGroup>();
        group.Object.Add<Fade>(fade => fade.Alpha = 0.5f);
        // The remainders by 2 and 3 give squares in and out of the fading group, both with and
        // without masking.
        for (var i = 0; i < 20; i++)
        {
            var square = AddSquare(Red, i - 10, on: i % 2 == 0 ? group.Object : null);
            square.Masks = i % 3 == 0 ? MaskInteraction.Outside : MaskInteraction.None;
        }
        AddSquare(Blue).Highlight = Green;
        var moving = AddSquare(Green);
        moving.Tint = Red;
        using var surface = SKSurface.Create(new SKImageInfo(400, 200));
        // Warms up caches and buffers, so that only what each further frame allocates is measured.
        Draw(50);

        // Counts the allocations of this thread only, so work on other threads goes unnoticed.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Draw(50);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Draw(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                // The depth cycles through 0, 1 and 2, so the drawing order changes between
                // frames. Both runs start at frame 0 and pass through the same states.
                moving.Object.Position = new Vector3(frame * 0.1f % 5, 0, frame % 3);
                Renderer.Render(surface.Canvas);
            }
        }
    }

    public void Dispose() => fixture.Dispose();

    private static DrawCounter AddDots(float x) =>
        new SceneObject("Dots") { Position = new Vector3(x, 0, 0) }.Add<DrawCounter>();
}
