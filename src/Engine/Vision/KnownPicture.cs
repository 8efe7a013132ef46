using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Vision;

/// <summary>A picture to find in camera images. Its transparent parts match any background.</summary>
internal sealed class KnownPicture
{
    private const int Margin = 32; // pixels added on each side, so that corners at the edge have surroundings
    private const byte Dark = 60, Light = 225; // brightness of the two backgrounds on which corners are collected
    private const int MaxDifferences = 80; // of 256 bits; unrelated corners differ in about half of them
    private const int MaxPairs = 700;
    private const int MaxGuesses = 250; // pairs from which a pose is derived
    private const int MaxTries = 6; // poses that are refined and compared
    private const int MinPairs = 5; // pairs that have to agree on a pose
    private const int Refinements = 4; // times that a pose is fitted to its pairs
    private const float RoughTolerance = 0.14f; // tolerance for a pose that comes from a single pair, relative to the picture's longer side
    private const float FineTolerance = 0.06f; // tolerance for a pose that comes from several pairs; not smaller, because paper bends
    private const float MinArea = 0.06f; // in the camera image, relative to the picture's own area
    private const float MaxArea = 12;
    private const float MaxDistortion = 1.25f; // 1 is a view from the front; 1.25 stretches the picture to twice its length
    private const float SamplesAcross = 48;
    private const int MinSamples = 60;
    private const float MinSimilarity = 0.75f;

    private readonly GreyscaleImage image;
    private readonly bool[] isTransparent;
    private readonly float longerSide;
    private readonly List<Corner> corners = [];
    private readonly List<CornerPair> pairs = [];
    private readonly List<(Matrix3x2 Pose, int Count)> guesses = [];

    public KnownPicture(string name, int width, int height, ReadOnlySpan<Pixel> pixels)
    {
        Name = name;
        longerSide = Math.Max(width, height);
        var padded = new GreyscaleImage(width + 2 * Margin, height + 2 * Margin);
        isTransparent = new bool[padded.Pixels.Length];
        var finder = new CornerFinder(padded.Width, padded.Height);
        foreach (var background in (ReadOnlySpan<byte>)[Dark, Light])
        {
            Array.Fill(padded.Pixels, background);
            Array.Fill(isTransparent, true);
            for (var i = 0; i < pixels.Length; i++)
            {
                if (pixels[i].A < 128) continue;
                var index = (Margin + height - 1 - i / width) * padded.Width + Margin + i % width;
                padded.Pixels[index] = pixels[i].Brightness;
                isTransparent[index] = false;
            }
            finder.Find(padded, corners);
        }
        corners.RemoveAll(corner => isTransparent[(int)corner.Position.Y * padded.Width + (int)corner.Position.X]);
        image = finder.Smoothed;
    }

    public string Name { get; }

    /// <summary>
    /// Returns the picture's centre in a camera image, in pixels, and its similarity up to 1. Null if the picture isn't there.
    /// </summary>
    public (Vector2 Center, float Similarity)? FindIn(List<Corner> seenCorners, GreyscaleImage cameraImage)
    {
        FindPairs(CollectionsMarshal.AsSpan(seenCorners));
        GuessPoses();
        foreach (var (guess, _) in CollectionsMarshal.AsSpan(guesses)[..Math.Min(MaxTries, guesses.Count)])
        {
            if (Refine(guess) is not { } pose) continue;
            var similarity = Compare(cameraImage, pose);
            if (similarity > MinSimilarity) return (Vector2.Transform(new Vector2(image.Width, image.Height) / 2, pose), similarity);
        }
        return null;
    }

    /// <summary>
    /// Pairs each corner with its two best matches in the camera image, because a picture can contain the same shape twice,
    /// such as a car's wheels.
    /// </summary>
    private void FindPairs(ReadOnlySpan<Corner> seenCorners)
    {
        pairs.Clear();
        foreach (ref readonly var corner in CollectionsMarshal.AsSpan(corners))
        {
            var nearest = (Difference: MaxDifferences, Index: -1);
            var secondNearest = (Difference: MaxDifferences, Index: -1);
            for (var i = 0; i < seenCorners.Length; i++)
            {
                var difference = corner.Descriptor.DistanceTo(seenCorners[i].Descriptor);
                if (difference < nearest.Difference)
                {
                    secondNearest = nearest;
                    nearest = (difference, i);
                }
                else if (difference < secondNearest.Difference) secondNearest = (difference, i);
            }
            if (nearest.Index >= 0) pairs.Add(new CornerPair(corner, seenCorners[nearest.Index], nearest.Difference));
            if (secondNearest.Index >= 0) pairs.Add(new CornerPair(corner, seenCorners[secondNearest.Index], secondNearest.Difference));
        }
        pairs.Sort(static (one, other) => one.Difference.CompareTo(other.Difference));
        if (pairs.Count > MaxPairs) CollectionsMarshal.SetCount(pairs, MaxPairs);
    }

    /// <summary>Derives a pose from each of the best pairs, and keeps the poses with which enough other pairs agree.</summary>
    private void GuessPoses()
    {
        guesses.Clear();
        var all = CollectionsMarshal.AsSpan(pairs);
        foreach (ref readonly var pair in all[..Math.Min(MaxGuesses, all.Length)])
        {
            var pose = pair.Pose;
            var count = 0;
            foreach (ref readonly var other in all)
                if (other.AgreesWith(pose, RoughTolerance * longerSide)) count++;
            if (count >= MinPairs) guesses.Add((pose, count));
        }
        guesses.Sort(static (one, other) => other.Count.CompareTo(one.Count));
    }

    /// <summary>Fits the pose to all pairs that agree with it, several times. Returns null if too few agree or it is impossible.</summary>
    private Matrix3x2? Refine(Matrix3x2 pose)
    {
        for (var i = 0; i < Refinements; i++)
        {
            var fit = new PoseFit();
            foreach (ref readonly var pair in CollectionsMarshal.AsSpan(pairs))
                if (pair.AgreesWith(pose, (i == 0 ? RoughTolerance : FineTolerance) * longerSide)) fit.Add(pair);
            if (fit.Count < MinPairs || fit.Solve() is not { } better || !IsPossible(better)) return null;
            pose = better;
        }
        return pose;
    }

    /// <summary>Whether the pose is neither mirrored, tiny, huge nor strongly tilted.</summary>
    private static bool IsPossible(in Matrix3x2 pose)
    {
        var area = pose.GetDeterminant();
        var squares = pose.M11 * pose.M11 + pose.M12 * pose.M12 + pose.M21 * pose.M21 + pose.M22 * pose.M22;
        return area is > MinArea and < MaxArea && squares / (2 * area) < MaxDistortion;
    }

    /// <summary>
    /// Returns how well bright and dark areas match between the picture and the camera image, in any light:
    /// 1 is a perfect match, 0 is chance.
    /// </summary>
    private float Compare(GreyscaleImage cameraImage, Matrix3x2 pose)
    {
        var count = 0;
        var step = longerSide / SamplesAcross;
        Vector2 sum = default, squares = default;
        var product = 0f;
        for (var y = step / 2; y < image.Height; y += step)
        {
            for (var x = step / 2; x < image.Width; x += step)
            {
                if (isTransparent[(int)y * image.Width + (int)x]) continue;
                var position = Vector2.Transform(new Vector2(x, y), pose);
                if (position.X < 0 || position.Y < 0 || position.X > cameraImage.Width || position.Y > cameraImage.Height) continue;
                var values = new Vector2(image.Sample(x, y), cameraImage.Sample(position.X, position.Y)) / 255;
                count++;
                sum += values;
                squares += values * values;
                product += values.X * values.Y;
            }
        }
        if (count < MinSamples) return 0;
        var variance = squares - sum * sum / count;
        return (product - sum.X * sum.Y / count) / MathF.Sqrt(MathF.Max(variance.X * variance.Y, 0.01f));
    }
}
