using Engine.Audio;
using Engine.Objects;

namespace Game.Guided.Talking;

/// <summary>A short conversation of the guides, line by line.</summary>
public sealed class Dialogue : Asset
{
    [Setup] private List<Data> dialogueData = [];

    public enum Speaker { Vessa = 0, GanGan = 1, Ro = 2 }

    /// <summary>How the speaker stands; each name is also the trigger for its clip.</summary>
    public enum Pose { Excited = 0, Happy = 1, Wondering = 2, Idle = 3, Taunt = 4, Shocked = 5 }

    public enum DialogueBoxType { normal = 0, thought = 1 }

    public IReadOnlyList<Data> DialogueData => dialogueData;

    /// <summary>One line that only the moment brings.</summary>
    public static Dialogue Of(Speaker speaker, Pose pose, string line, Sound? voice = null) => new() { dialogueData = [new Data { speaker = speaker, pose = pose, dialogue = line, dialogueVOClip = voice }] };

    /// <summary>The same, with a name wherever a line has {name}.</summary>
    /// <param name="instead">Says it in place of whoever usually does.</param>
    public Dialogue About(string name, Speaker? instead = null) => new()
    {
        Key = Key,
        dialogueData = dialogueData.ConvertAll(line => new Data
        {
            speaker = instead ?? line.speaker, pose = line.pose, dialogueBoxType = line.dialogueBoxType, dialogueVOClip = line.dialogueVOClip, shouldTriggerAction = line.shouldTriggerAction,
            dialogue = line.dialogue.Replace("{name}", name, StringComparison.Ordinal),
        }),
    };

    /// <summary>One line.</summary>
    public sealed class Data
    {
        [Setup] public Speaker speaker { get; init; }
        [Setup] public Pose pose { get; init; }
        [Setup] public DialogueBoxType dialogueBoxType { get; init; }
        [Setup] public string dialogue { get; init; } = "";

        /// <summary>The line as somebody speaks it.</summary>
        [Setup] public Sound? dialogueVOClip { get; init; }

        /// <summary>Something happens while it is said.</summary>
        [Setup] public bool shouldTriggerAction { get; init; }
    }
}
