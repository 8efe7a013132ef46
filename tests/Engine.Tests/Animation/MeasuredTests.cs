/*
 * Replays recorded animation acts in a headless game and compares the outcome with stored numbers.
 * Acts cuts the data file into test cases; the test plays a case to the time of each recorded
 * line, finds the named part and compares its matrix, opacity and, where one is recorded, its
 * picture. A constant replaces chance before the act is made, so that the replay can repeat the
 * recording.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Workshop.Film;

namespace Engine.Tests.Animation;

/// <summary>Plays the acts in measured.txt and compares the transformation of each part with the one recorded there.</summary>
public sealed class MeasuredTests
{
    /// <summary>
    /// Up to 10 this is the allowed difference itself; beyond that it grows with the number, so a
    /// recorded 300 may be off by 0.002 × 30 = 0.06.
    /// </summary>
    private const float Tolerance = 0.002f;

    public static TheoryData<string, string> Acts
    {
        get
        {
            var acts = new TheoryData<string, string>();
            foreach (var act in File.ReadAllText(GetPath("measured.txt")).Split("\n\n").Skip(1))
            {
                var end = act.IndexOf('\n');
                acts.Add(act[..end], act[end..].Trim());
            }
            return acts;
        }
    }

    [Theory, MemberData(nameof(Acts))]
    public void Clips_place_each_part_as_recorded(string words, string measured)
    {
        using var game = new HeadlessGame(options: new GameOptions { ContentFolders = [GetPath("stage")] });
        GameRandom.Shared = new ConstantRandom();
        var act = new Act(game, words);
        var root = act.Actors[0].Object;
        var main = root.Child("Main")!;
        foreach (var line in measured.Split('\n', StringSplitOptions.TrimEntries))
        {
            var (time, part, numbers, picture) = ReadLine(line);
            act.PlayTo(time);
            var shown = part == "Main" ? main : main.AllBelow<Layered>().First(layered => layered.Name == part).Object;
            var transform = root.Frame is null ? shown.ToWorld : shown.ToWorld * root.Parent!.FromWorld;
            float[] found = [transform.M11, transform.M12, transform.M21, transform.M22, transform.M31, transform.M32, GetAlpha(shown)];
            for (var i = 0; i < numbers.Length; i++)
            {
                Assert.True(
                    MathF.Abs(numbers[i] - found[i]) < Tolerance * MathF.Max(1, MathF.Abs(numbers[i]) / 10),
                    $"{line}\nbut it is {string.Join(' ', found)}");
            }
            if (picture.Length > 0) Assert.Equal(picture, shown.Get<Sprite>()!.Picture!.Key);
        }
    }

    /// <summary>
    /// The compiler fills in the path of the calling source file, so names are looked up beside
    /// that file and not in the output folder.
    /// </summary>
    internal static string GetPath(string name, [CallerFilePath] string file = "") => Path.Combine(Path.GetDirectoryName(file)!, name);

    private static (float Time, string Part, float[] Numbers, string Picture) ReadLine(string line)
    {
        var words = line.Split(' ');
        return (
            float.Parse(words[0], CultureInfo.InvariantCulture), words[1],
            [.. words[2..9].Select(word => float.Parse(word, CultureInfo.InvariantCulture))], words.ElementAtOrDefault(9) ?? "");
    }

    private static float GetAlpha(SceneObject thing)
    {
        // Opacities multiply up to the topmost object: 0.5 within 0.5 gives 0.25, and an object
        // without a Fade counts as 1.
        var alpha = 1f;
        for (var at = thing; at is not null; at = at.Parent) alpha *= at.Get<Fade>()?.Alpha ?? 1;
        return alpha;
    }

    /// <summary>Replaces chance by the constant that the acts were recorded with.</summary>
    private sealed class ConstantRandom : Random
    {
        /// <summary>
        /// NextDouble and Next(10) both draw on Sample, so they give 0.37 and 3.
        /// </summary>
        protected override double Sample() => 0.37;
    }
}
