using System.Diagnostics;
using Workshop;
using Workshop.Art;
using Workshop.Film;
using Workshop.Sound;

switch (args)
{
    case ["build", var content, var target]:
        return Build(content, target);
    case ["sound", var text, var wave]:
        return Play(text, wave, take: 0);
    case ["sound", var text, var wave, var number] when int.TryParse(number, out var take):
        return Play(text, wave, take);
    case ["film", "--content", var more, var picture, .. var acts] when acts.Length > 0:
        Strip.Draw(picture, [more, "content"], acts);
        return 0;
    case ["film", var picture, .. var acts] when acts.Length > 0:
        Strip.Draw(picture, ["content"], acts);
        return 0;
    default:
        Console.Error.WriteLine("""
            Workshop build CONTENT TARGET            makes the folder that the game plays from
            Workshop sound IN.sound OUT.wav [TAKE]   makes one sound to listen to; each take is a little different
            Workshop film [--content MORE] OUT.png ACT [ACT ...]
                                                     draws clips as film strips; docs/animations.md says what an act is
            """);
        return 2;
}

static int Build(string content, string target)
{
    var watch = Stopwatch.StartNew();
    var output = new Output(target);
    Parallel.Invoke(() => Sounds.Make(content, output), () => Pictures.Make(content, output), () => Texts.Make(content, output));
    output.Finish();
    if (output.Made > 0) Console.WriteLine($"Content: {output.Made} files made in {watch.Elapsed.TotalSeconds:F1} s");
    return output.Failed == 0 ? 0 : 1;
}

static int Play(string text, string wave, int take)
{
    try
    {
        using var stream = File.Create(wave);
        Sounds.Record(text, take, stream);
        return 0;
    }
    catch (Exception failure) when (failure is IOException or FormatException)
    {
        Console.Error.WriteLine(failure.Message);
        return 1;
    }
}
