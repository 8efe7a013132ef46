/*
 * Builds a scene object from a line of text and performs the timed cues that follow its name. The
 * constructor reads the name and options, creates the object and lists the cues. After that, Act
 * drives it: in each step it calls Play with the time before the frame, then Move with the time
 * after it. Play removes the cues that are due and only records a drag in the drag fields, which
 * Move turns into a position.
 */
using System.Globalization;
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Workshop.Film;

/// <summary>A character or an item in an <see cref="Act"/>: a doll of the rig, a template, or a single picture.</summary>
public sealed class Actor
{
    private static readonly string[] DollControllers =
        ["DollBreath", "DollBody", "DollFace", "DollMood", "DollMouth", "DollLeftHand", "DollRightHand"];
    private static readonly string[] ItemControllers = ["Thing", "Tricks"];

    /// <summary>
    /// Must be in order of time, because Play looks only at the first cue: a late one would hold up
    /// all that follow.
    /// </summary>
    private readonly List<(float Time, string Text)> cues = [];
    private Vector2 dragStart;
    private Vector2 dragDistance;
    private float dragStartTime;
    private float dragDuration;

    /// <param name="description">The name with its options, then the cues, separated by semicolons.</param>
    public Actor(string description)
    {
        var parts = description.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var (actorName, options) = ReadOptions(parts[0]);
        float GetOption(string name, float defaultValue) => options.TryGetValue(name, out var text) ? ParseNumber(text) : defaultValue;
        // The first match wins: a doll of the rig, then a copy of a template, and otherwise the
        // name is taken as the path of a picture.
        Object = Rig.Current.Has(actorName) ? CreateDoll(actorName, options)
            : Assets.Exists<SceneObject>(actorName) ? Assets.Get<SceneObject>(actorName).Copy()
            : CreateFromPicture(actorName);
        if (Object.Frame is not null)
            Object.SetParent(new SceneObject("Canvas").Add<Canvas>(canvas => canvas.InWorld = true).Object, false);
        Object.Position = new Vector3(GetOption("x", 0), GetOption("y", 0), 0);
        Object.LocalScale *= GetOption("size", 1);
        // Replaces the default controllers of dolls and pictures. A template without an animator
        // gets one from the Animator property.
        if (options.TryGetValue("with", out var names)) Animator.Controllers = FindControllers(names.Split(','));
        foreach (var cue in parts.Skip(1))
        {
            var space = cue.IndexOf(' ');
            // The first space ends the time: "1.5 drag 0 2 0.5" becomes 1.5 and "drag 0 2 0.5". A
            // cue without a space throws.
            cues.Add((ParseNumber(cue[..space]), cue[(space + 1)..].Trim()));
        }
        // Drags by 2, -1 and 1 upwards give 3, since downward drags count as zero. Act.Height uses
        // this to reserve room before anything has moved.
        MaxLift = cues.Select(cue => cue.Text.Split(' ')).Where(cue => cue[0] == "drag").Sum(cue => MathF.Max(0, ParseNumber(cue[2])));
    }

    public SceneObject Object { get; }

    /// <summary>The sum of all upward drags, in world units.</summary>
    public float MaxLift { get; }

    private Animator Animator => Object.Get<Animator>() ?? Object.Add<Animator>();

    /// <summary>Performs all cues that are due.</summary>
    public void Play(float time)
    {
        // The tolerance keeps a cue from slipping to the next frame when the frame time is rounded
        // slightly below the cue's time.
        while (cues.Count > 0 && cues[0].Time <= time + 1e-6f)
        {
            var (_, cue) = cues[0];
            cues.RemoveAt(0);
            // A drag has a distance in x and y and a duration in seconds. A leading + or - shows
            // or hides the child of that name, and any other text is a trigger for the animator.
            if (cue.Split(' ') is ["drag", var x, var y, var seconds])
            {
                // Starts where the actor is now, so a drag that begins during another one replaces
                // it without a jump.
                dragStart = FlatPosition;
                dragDistance = new Vector2(ParseNumber(x), ParseNumber(y));
                dragStartTime = time;
                dragDuration = ParseNumber(seconds);
            }
            else if (cue[0] is '+' or '-') Object.Child(cue[1..])!.Active = cue[0] == '+';
            else Animator.SetTrigger(cue);
        }
    }

    /// <summary>Moves the actor while it is dragged.</summary>
    public void Move(float time)
    {
        // The duration is zero until the first drag, so the actor stays in place and nothing is
        // divided by zero.
        if (dragDuration == 0) return;
        var share = Math.Clamp((time - dragStartTime) / dragDuration, 0, 1);
        // Eases in and out: a quarter of the time covers only about 0.16 of the distance. After
        // the end, the clamped share of 1 holds the actor at its destination.
        Object.Position = new Vector3(dragStart + dragDistance * (share * share * (3 - 2 * share)), 0);
    }

    private Vector2 FlatPosition => Object.Position.Flat();

    private static float ParseNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static List<Controller> FindControllers(IEnumerable<string> names) => [.. names.Select(Assets.Get<Controller>)];

    private static (string Name, Dictionary<string, string> Options) ReadOptions(string words)
    {
        var all = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Each option needs an equals sign and may occur only once, or this throws.
        return (all[0], all.Skip(1).Select(option => option.Split('=', 2)).ToDictionary(option => option[0], option => option[1]));
    }

    private SceneObject CreateDoll(string actorName, Dictionary<string, string> options)
    {
        var character = new SceneObject(actorName);
        character.Add<SortingGroup>();
        var doll = Doll.CreateOn(character, actorName);
        character.Add<Animator>(animator => animator.Controllers = FindControllers(DollControllers));
        if (options.TryGetValue("outfit", out var outfit)) doll.WearOutfit(outfit);
        // Any name that isn't reserved is a limb, and its value is what the limb wears. This comes
        // after the outfit, so that single pieces are put on last.
        foreach (var (limb, value) in options)
        {
            if (limb is "left" or "right") PutInHand(character, limb, value);
            else if (limb is not ("x" or "y" or "size" or "with" or "outfit")) doll.Wear(limb, value);
        }
        return character;
    }

    /// <summary>Puts a picture into a hand, which holds it by the lower third.</summary>
    private void PutInHand(SceneObject doll, string side, string picture)
    {
        var hand = doll.Child($"Main/neck/arm_{side}/hand_{side}")!;
        var shown = Assets.Get<Picture>(picture);
        new SceneObject("Held", hand).Add<Sprite>(sprite =>
        {
            sprite.Picture = shown;
            sprite.Pivot = shown.Size * new Vector2(0.5f, 0.7f);
        });
        // Runs before the constructor adds the described cues, so this one comes first and keeps
        // the list in order. The side "left" gives "Hold Object Left".
        cues.Add((0, $"Hold Object {char.ToUpperInvariant(side[0])}{side[1..]}"));
    }

    private static SceneObject CreateFromPicture(string picture)
    {
        // Names the item after the last part of the path. Without a slash, the index of -1 becomes
        // 0 and the whole name is kept.
        var item = new SceneObject(picture[(picture.LastIndexOf('/') + 1)..]);
        new SceneObject("Main", item).Add<Sprite>(sprite => sprite.Picture = Assets.Get<Picture>(picture));
        item.Add<Animator>(animator => animator.Controllers = FindControllers(ItemControllers));
        return item;
    }
}
