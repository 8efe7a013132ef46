/*
 * Picks a command by matching the shape of the argument array, and prints the usage and returns 2
 * if nothing fits. Build runs its jobs in parallel on a shared BuildOutput, with a second one for
 * unpacked packs, then adds up both counts for its exit code. RenderSound writes one take to a
 * stream and turns file and format errors into a message and exit code 1.
 */
using System.Diagnostics;
using Workshop;
using Workshop.Art;
using Workshop.Film;
using Workshop.Sound;

switch (args)
{
    case ["build", var content, var target]:
        return Build(content, target);
    case ["build", var content, var target, var packs, var unpacked]:
        return Build(content, target, packs, unpacked);
    case ["sound", var source, var wave]:
        return RenderSound(source, wave, take: 0);
    // A take that is not a whole number fails the guard and ends at the usage text.
    case ["sound", var source, var wave, var number] when int.TryParse(number, out var take):
        return RenderSound(source, wave, take);
    // This must stand before the shorter film pattern, which would otherwise take --content for
    // the picture.
    case ["film", "--content", var more, var picture, .. var acts] when acts.Length > 0:
        FilmStrip.Draw(picture, [more, "content"], acts);
        return 0;
    case ["film", var picture, .. var acts] when acts.Length > 0:
        FilmStrip.Draw(picture, ["content"], acts);
        return 0;
    default:
        Console.Error.WriteLine("""
            Workshop build CONTENT TARGET [PACKS UNPACKED]
                                                     builds the content folder of the game, including the packs that players can download;
                                                     the content of each pack is also written to a folder in UNPACKED
            Workshop sound IN.sound OUT.wav [TAKE]   renders one sound; each take is a little different
            Workshop film [--content MORE] OUT.png ACT [ACT ...]
                                                     draws animation clips as film strips; docs/animations.md describes acts
            """);
        return 2;
}

static int Build(string content, string target, string? packs = null, string? unpacked = null)
{
    var watch = Stopwatch.StartNew();
    var output = new BuildOutput(target);
    var packOutput = unpacked is null ? null : new BuildOutput(unpacked);
    Parallel.Invoke(
        () => Sounds.Make(content, output), () => PicturePackBuilder.Make(content, output), () => ContentCopier.Copy(content, output),
        () =>
        {
            // These steps share one job because their order matters: the unpacked folder is filled
            // and finished before Zip gets it. The callers pass packs and unpacked together or not
            // at all.
            if (packOutput is null) return;
            PackBuilder.Fill(packs!, packOutput);
            packOutput.Finish();
            PackBuilder.Zip(unpacked!, target, output);
        });
    // Invoke returns only after all jobs have ended, so none of them still uses output here.
    output.Finish();
    var madeCount = output.MadeCount + (packOutput?.MadeCount ?? 0);
    var failedCount = output.FailedCount + (packOutput?.FailedCount ?? 0);
    if (madeCount > 0) Console.WriteLine($"Content: {madeCount} files made in {watch.Elapsed.TotalSeconds:F1} s");
    return failedCount == 0 ? 0 : 1;
}

static int RenderSound(string source, string wave, int take)
{
    try
    {
        using var stream = File.Create(wave);
        Sounds.Record(source, take, stream);
        return 0;
    }
    catch (Exception failure) when (failure is IOException or FormatException)
    {
        Console.Error.WriteLine(failure.Message);
        return 1;
    }
}
