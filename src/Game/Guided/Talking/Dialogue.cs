using Engine.Audio;
using Engine.Objects;

namespace Game.Guided.Talking;

/// <summary>A short dialogue, line by line.</summary>
public sealed class Dialogue : Asset
{
    [Setup] private List<Data> dialogueData = [];

    public enum Speaker { Vessa = 0, GanGan = 1, Ro = 2 }

    /// <summary>The speaker's pose. The names are also animation triggers.</summary>
    public enum Pose { Excited = 0, Happy = 1, Wondering = 2, Idle = 3, Taunt = 4, Shocked = 5 }

    public enum DialogueBoxType { normal = 0, thought = 1 }

    public IReadOnlyList<Data> DialogueData => dialogueData;

    /// <summary>Creates a dialogue with a single line.</summary>
    public static Dialogue FromLine(Speaker speaker, Pose pose, string line, Sound? voice = null) =>
        new() { dialogueData = [new Data { speaker = speaker, pose = pose, dialogue = line, dialogueVOClip = voice }] };

    /// <summary>Returns a copy in which {name} is replaced in all lines.</summary>
    /// <param name="newSpeaker">The speaker of all lines; null to keep the original ones.</param>
    public Dialogue WithName(string name, Speaker? newSpeaker = null) => new()
    {
        Key = Key,
        dialogueData = dialogueData.ConvertAll(line => new Data
        {
            speaker = newSpeaker ?? line.speaker, pose = line.pose, dialogueBoxType = line.dialogueBoxType,
            dialogueVOClip = line.dialogueVOClip, shouldTriggerAction = line.shouldTriggerAction,
            dialogue = line.dialogue.Replace("{name}", name, StringComparison.Ordinal),
        }),
    };

    public sealed class Data
    {
        [Setup] public Speaker speaker { get; init; }
        [Setup] public Pose pose { get; init; }
        [Setup] public DialogueBoxType dialogueBoxType { get; init; }
        [Setup] public string dialogue { get; init; } = "";

        /// <summary>The recording of the line.</summary>
        [Setup] public Sound? dialogueVOClip { get; init; }

        /// <summary>Whether to raise <see cref="DialogueManager.OnTriggerActionBetweenDialogueEvent"/> when the line is shown.</summary>
        [Setup] public bool shouldTriggerAction { get; init; }
    }
}
