/*
 * Plays each act in a headless game of its own and takes pictures at evenly spaced times, which
 * form a row with a title above and the times below. Draw stacks these rows into one PNG file.
 * DrawAll silences the error console while the acts run, collects the problems that the games
 * report, and prints those that aren't ignored at the end.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using SkiaSharp;

namespace Workshop.Film;

/// <summary>Draws acts as film strips, one below the other, to check animation clips without playing the game.</summary>
public static partial class FilmStrip
{
    private const int FrameCount = 14;
    private const int PixelsPerUnit = 50;
    private const int TitleHeight = 26;
    private const int TimeHeight = 18;
    private const float Headroom = 0.3f; // in world units
    private const float Footroom = 0.7f; // in world units

    /// <summary>The size of a frame in world units, high enough for a doll that is carried.</summary>
    private static readonly Vector2 View = new(3.2f, 8);

    /// <summary>Errors that don't matter here: content refers to the game's classes and layers, which the workshop doesn't have.</summary>
    private static readonly string[] IgnoredErrors = ["There is no class", "nor has anything above it", "there is no layer"];

    private static readonly Color BackgroundColor = Color.Parse("#F3DDB8");
    private static readonly Color TextColor = Color.Parse("#8A5A44");

    /// <param name="contentFolders">The folders with clips, pictures and templates.</param>
    /// <param name="acts">
    /// Descriptions for <see cref="Act"/>, each optionally after a title and a time range: <c>A wave 0-1.8: vessa; .1 WaveFriend</c>.
    /// </param>
    public static void Draw(string picture, IReadOnlyList<string> contentFolders, IEnumerable<string> acts)
    {
        var rows = DrawAll(acts, contentFolders);
        // All rows have the same width, but their heights differ with their acts. At least one act
        // is needed, because the first row gives the width.
        using var strip = SKSurface.Create(new SKImageInfo(rows[0].Width, rows.Sum(row => row.Height)));
        var top = 0;
        foreach (var row in rows)
        {
            strip.Canvas.DrawImage(row, 0, top, SKSamplingOptions.Default);
            top += row.Height;
            row.Dispose();
        }
        using var image = strip.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(picture);
        png.SaveTo(file);
    }

    private static List<SKImage> DrawAll(IEnumerable<string> acts, IReadOnlyList<string> contentFolders)
    {
        var errors = Console.Error;
        // A set, so that a problem that occurs in several acts is printed once.
        var problems = new HashSet<string>();
        Console.SetError(TextWriter.Null);
        // The list is filled here, inside the try block. A lazy sequence would run the acts only
        // after the console had been restored.
        try { return [.. acts.Select(act => DrawAct(act, contentFolders, problems))]; }
        finally
        {
            Console.SetError(errors);
            foreach (var problem in problems)
                if (!IgnoredErrors.Any(problem.Contains)) errors.WriteLine(problem);
        }
    }

    private static SKImage DrawAct(string description, IReadOnlyList<string> contentFolders, HashSet<string> problems)
    {
        var title = TitlePattern().Match(description);
        // Without a title and a range, the strip covers the first two seconds.
        var (start, end) = title.Success ? (ParseSeconds(title.Groups[2]), ParseSeconds(title.Groups[3])) : (0, 2);
        using var game = new HeadlessGame(options: new GameOptions { ContentFolders = contentFolders, Size = View * PixelsPerUnit });
        var camera = new SceneObject("Camera").Add<Camera>(camera =>
        {
            // Half the height of the view: 4 units show all 8.
            camera.Size = View.Y / 2;
            camera.Background = BackgroundColor;
        }).Object;
        // Without a match, the length is 0 and the whole description goes to the act.
        var act = new Act(game, description[title.Length..]);
        // An act 3 units high needs 3 + 0.3 + 0.7 = 4 units, or 200 pixels. The limit is the full
        // picture of 400 pixels.
        var height = (int)(Math.Min(act.Height + Headroom + Footroom, View.Y) * PixelsPerUnit);

        using var row = SKSurface.Create(new SKImageInfo((int)Screen.Size.X * FrameCount, height + TitleHeight + TimeHeight));
        using var font = new SKFont(SKTypeface.Default, 14);
        using var textPaint = new SKPaint { Color = SKColor.Parse(TextColor.ToHex()), IsAntialias = true };
        row.Canvas.Clear(SKColor.Parse(BackgroundColor.ToHex()));
        for (var frame = 0; frame < FrameCount; frame++)
        {
            // Dividing by 13 puts the last of the 14 frames exactly at the end. Times must not
            // decrease, since an act can only play forwards.
            act.PlayTo(start + (end - start) * frame / (FrameCount - 1));
            // Follows the first actor sideways only. The centre at 4 - 0.7 = 3.3 puts the lower
            // edge at -0.7, which leaves the footroom below the floor.
            camera.Position = new Vector3(act.Actors[0].Object.Position.X, View.Y / 2 - Footroom, -10);
            using var shot = game.TakePicture();
            using var image = SKImage.FromBitmap(shot);
            var left = frame * shot.Width;
            // Takes the lowest part of the picture, where the floor is, and cuts off the unused
            // space above the act.
            row.Canvas.DrawImage(
                image, new SKRect(0, shot.Height - height, shot.Width, shot.Height),
                new SKRect(left, TitleHeight, left + shot.Width, TitleHeight + height), SKSamplingOptions.Default);
            row.Canvas.DrawText(
                act.Time.ToString("0.00", CultureInfo.InvariantCulture), left + shot.Width / 2f, height + TitleHeight + 14,
                SKTextAlign.Center, font, textPaint);
        }
        row.Canvas.DrawText(title.Success ? title.Groups[1].Value : description, 8, 18, SKTextAlign.Left, font, textPaint);
        problems.UnionWith(game.Problems);
        // The snapshot stays valid after the surface is disposed. Draw disposes it once it is in
        // the strip.
        return row.Snapshot();
    }

    private static float ParseSeconds(Group text) => float.Parse(text.Value, CultureInfo.InvariantCulture);

    /// <summary>
    /// "A wave 0-1.8: vessa" gives "A wave", "0" and "1.8". The match includes the colon and the
    /// space, so that the rest starts with the first actor.
    /// </summary>
    [GeneratedRegex(@"^(.*) ([\d.]+)-([\d.]+): ")]
    private static partial Regex TitlePattern();
}
