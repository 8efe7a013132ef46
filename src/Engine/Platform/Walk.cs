using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// Plays the game from a text with one step per line, through the pointer and the keys as a child would.
/// Waits for loading screens and until expectations are met, and reports what it has found instead if they aren't.
/// </summary>
public sealed class Walk
{
    private const float PointerMoveTime = 0.4f;
    private const float ScrollTime = 0.7f; // seconds until a list has stopped after a turn of the wheel
    private const int TapFrames = 2;
    private const float Timeout = 2; // seconds for things that happen by themselves, such as a landing
    private const float SceneTimeout = 10;
    private const float LoadTimeout = 60;

    private static readonly TimeSpan MaxFrameTime = TimeSpan.FromMilliseconds(33); // longer ones are noticed by players

    private readonly IGame game;
    private readonly WalkAssertions assertions;
    private readonly Action<string> takePicture;
    private readonly List<WalkStep> steps;
    private IEnumerator<Wait>? currentFrames;
    private int stepIndex;
    private double lastTouch;

    /// <param name="takePicture">Saves a screenshot under a file name.</param>
    /// <param name="firstStep">The index of the first step to play, after a restart.</param>
    /// <exception cref="WalkException">The text has an unknown step.</exception>
    public Walk(string text, IGame game, Action<string> takePicture, int firstStep = 0)
    {
        this.game = game;
        this.takePicture = takePicture;
        stepIndex = firstStep;
        assertions = new WalkAssertions(game);
        steps = WalkStep.ReadAll(text);
        foreach (var step in steps) Try(step, () => ReadStep(step));
    }

    /// <summary>Whether the walk has ended or asks for a restart.</summary>
    public bool IsOver => RestartStep is not null || stepIndex >= steps.Count;

    /// <summary>The step at which the walk has to go on in a new process with the same data; null unless it asks for a restart.</summary>
    public int? RestartStep { get; private set; }

    /// <summary>Plays the steps that are due before the next frame.</summary>
    /// <exception cref="WalkException">A step has failed.</exception>
    public void Advance()
    {
        while (!IsOver)
        {
            var step = steps[stepIndex];
            if (Try(step, () => (currentFrames ??= ReadStep(step).GetEnumerator()).MoveNext())) return;
            currentFrames = null;
            stepIndex++;
        }
    }

    /// <summary>Logs the current step if a frame took so long that players would notice.</summary>
    /// <param name="work">The processor time of the game thread in this frame.</param>
    internal void LogLongFrame(TimeSpan work)
    {
        if (work <= MaxFrameTime || IsOver) return;
        Log.Info($"Walk: line {steps[stepIndex].Line}: {steps[stepIndex]}: a frame of {work.TotalMilliseconds:F0} ms");
    }

    /// <summary>Runs an action, and adds the step and its line to the message if it fails.</summary>
    private static T Try<T>(WalkStep step, Func<T> action)
    {
        try { return action(); }
        catch (WalkException failure) { throw new WalkException($"line {step.Line}: {step}: {failure.Message}"); }
    }

    /// <summary>Reads a step, and returns the waits of the frames that play it.</summary>
    private IEnumerable<Wait> ReadStep(WalkStep step) => step.Words switch
    {
        ["scene", var name] => OpenScene(name),
        ["wait", var seconds] => WaitFor(ParseNumber(seconds)),
        ["tap", .. var position] => Tap(ReadPosition(position)),
        ["drag", .. var positions] when Array.LastIndexOf(positions, "to") is > 0 and var to =>
            Drag(ReadPosition(positions[..to]), ReadPosition(positions[(to + 1)..])),
        ["press", .. var position] => Press(ReadPosition(position)),
        ["move", "to", .. var position] => MovePointer(ReadPosition(position)),
        ["move", .. var position] => MovePointer(ReadPosition(position)),
        ["release"] => Release(),
        ["scroll", var name] => Scroll(name),
        ["pinch", var factor] => Pinch(ParseFactor(factor), 0),
        ["turn", var degrees] => Pinch(1, ParseNumber(degrees)),
        ["key", var name] when char.IsLetter(name[0]) && Enum.TryParse<Key>(name, true, out var key) => PressKey(key),
        ["type", var text] => Type(text),
        ["expect", "scene", var name] => Expect(() => WalkAssertions.WhyNotIn(name), SceneTimeout),
        ["expect", "visible", var name] => Expect(() => WalkAssertions.WhyInvisible(name)),
        ["expect", "gone", var name] => Expect(() => WalkAssertions.WhyStillThere(name)),
        ["expect", var name, "at", var x, var y] => ExpectAt(name, new Vector2(ParseNumber(x), ParseNumber(y))),
        ["expect", var name, "on", var holder] => Expect(() => assertions.WhyNotOn(name, holder)),
        ["picture", var file] => TakePicture(file),
        ["restart"] => Restart(),
        _ => throw new WalkException("unknown step"),
    };

    private static float ParseNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new WalkException($"{word} is no number");

    private static float ParseFactor(string word) =>
        ParseNumber(word) is > 0 and var factor ? factor : throw new WalkException("the factor must be greater than 0");

    /// <summary>
    /// Reads a position for the pointer, in pixels from the lower left. It is computed again for each frame, since objects move.
    /// </summary>
    private static Func<Vector2> ReadPosition(string[] words)
    {
        switch (words)
        {
            case ["screen", var x, var y]:
                var fromTop = new Vector2(ParseNumber(x), ParseNumber(y));
                return () => fromTop with { Y = Screen.Size.Y - fromTop.Y };
            case ["at", var x, var y]:
                return ReadPosition([x, y]);
            case [var x, var y]:
                var point = new Vector2(ParseNumber(x), ParseNumber(y));
                return () => WalkAssertions.GetPixel(point);
            case [var name]:
                return () => WalkAssertions.GetPixel(WalkAssertions.Get(name));
            default:
                throw new WalkException("a position is a name or two numbers");
        }
    }

    /// <summary>Waits until a condition is met, and throws if that takes too many seconds.</summary>
    private static IEnumerable<Wait> Until(Func<bool> condition, float timeout, string problem)
    {
        for (var frames = timeout * Time.FrameRate; !condition(); frames--)
        {
            if (frames <= 0) throw new WalkException($"{problem} after {timeout} seconds");
            yield return Wait.Frame;
        }
    }

    private static IEnumerable<Wait> WaitFor(float seconds)
    {
        var end = Time.Now + seconds - 1e-5;
        return Until(() => Time.Now >= end, seconds + LoadTimeout, "game time hasn't advanced enough");
    }

    private IEnumerable<Wait> WaitForInput()
    {
        if (game.IsReadyForInput) yield break;
        foreach (var frame in Until(() => game.IsReadyForInput, LoadTimeout, "the game still accepts no input")) yield return frame;
        if (lastTouch > 0) Log.Info($"Walk: the game accepts input {Time.Real - lastTouch:F2} s after the last touch");
    }

    private IEnumerable<Wait> OpenScene(string name)
    {
        foreach (var frame in Until(() => !Scenes.IsChanging, LoadTimeout, "another scene is still being loaded")) yield return frame;
        var load = Scenes.Load(name);
        foreach (var frame in Until(() => load.IsDone, LoadTimeout, "the scene is still being loaded")) yield return frame;
        if (load.Failure is { } failure) throw new WalkException(failure.Message);
        yield return Wait.Frame;
        foreach (var frame in WaitForInput()) yield return frame;
    }

    private IEnumerable<Wait> Tap(Func<Vector2> position) =>
        Press(position).Concat(Enumerable.Repeat(Wait.Frame, TapFrames - 1)).Concat(Release());

    private IEnumerable<Wait> Drag(Func<Vector2> from, Func<Vector2> to) => Press(from).Concat(MovePointer(to)).Concat(Release());

    private IEnumerable<Wait> Press(Func<Vector2> position)
    {
        foreach (var frame in WaitForInput()) yield return frame;
        Pointer.Press(Pointer.Mouse, position());
        yield return Wait.Frame;
    }

    private static IEnumerable<Wait> MovePointer(Func<Vector2> position)
    {
        var start = Pointer.Position;
        const int frames = (int)(PointerMoveTime * Time.FrameRate);
        for (var i = 1; i <= frames; i++)
        {
            Pointer.Move(Pointer.Mouse, Vector2.Lerp(start, position(), (float)i / frames));
            yield return Wait.Frame;
        }
    }

    private IEnumerable<Wait> Release()
    {
        lastTouch = Time.Real;
        Pointer.Release(Pointer.Mouse, Pointer.Position);
        yield return Wait.Frame;
    }

    /// <summary>Turns the wheel over each list that contains an object, the outermost first, until the object is visible.</summary>
    private IEnumerable<Wait> Scroll(string name)
    {
        foreach (var frame in WaitForInput()) yield return frame;
        foreach (var list in WalkAssertions.ListsAround(WalkAssertions.Get(name)))
        {
            Vector2 lastDistance = default;
            while (list.GetDistanceTo(WalkAssertions.Get(name)) is var distance && distance != default && distance != lastDistance)
            {
                lastDistance = distance;
                Pointer.Move(Pointer.Mouse, WalkAssertions.PixelUnder(list));
                list.Roll(distance);
                for (var frames = ScrollTime * Time.FrameRate; frames > 0; frames--) yield return Wait.Frame;
            }
        }
        WalkAssertions.GetPixel(WalkAssertions.Get(name)); // throws if the object still isn't visible
    }

    /// <summary>Moves two fingers around the position that was touched last.</summary>
    private IEnumerable<Wait> Pinch(float factor, float degrees)
    {
        foreach (var frame in WaitForInput()) yield return frame;
        const int frames = (int)(PointerMoveTime * Time.FrameRate);
        for (var i = 0; i < frames; i++)
        {
            Wheel.Pinch(MathF.Pow(factor, 1f / frames), degrees / frames);
            yield return Wait.Frame;
        }
        while (Wheel.IsTurning) yield return Wait.Frame;
    }

    private IEnumerable<Wait> PressKey(Key key)
    {
        foreach (var frame in WaitForInput()) yield return frame;
        Keys.Press(key);
        yield return Wait.Frame;
    }

    private static IEnumerable<Wait> Type(string text)
    {
        foreach (var frame in Until(() => TextInput.IsActive, Timeout, "no text field is active")) yield return frame;
        TextInput.Type(text);
        yield return Wait.Frame;
    }

    /// <summary>Waits until an expectation is met. Time in which the game can't be played doesn't count.</summary>
    private IEnumerable<Wait> Expect(Func<string?> whyNot, float timeout = Timeout)
    {
        for (var frames = timeout * Time.FrameRate; whyNot() is { } problem; frames--)
        {
            if (frames <= 0) throw new WalkException(problem);
            yield return Wait.Frame;
            foreach (var frame in WaitForInput()) yield return frame;
        }
    }

    private IEnumerable<Wait> ExpectAt(string name, Vector2 position) => Expect(() => WalkAssertions.WhyNotAt(name, position));

    private IEnumerable<Wait> TakePicture(string file)
    {
        takePicture(file);
        yield return Wait.Frame; // a long frame, in which the next tap must not begin: it would be taken for a drag
    }

    private IEnumerable<Wait> Restart()
    {
        RestartStep = stepIndex + 1;
        yield break;
    }
}
