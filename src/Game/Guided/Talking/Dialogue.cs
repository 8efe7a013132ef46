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

    /// <summary>One line.</summary>
    public sealed class Data
    {
        [Setup] public Speaker speaker { get; private set; }
        [Setup] public Pose pose { get; private set; }
        [Setup] public DialogueBoxType dialogueBoxType { get; private set; }
        [Setup] public string dialogue { get; private set; } = "";

        /// <summary>The line as somebody speaks it.</summary>
        [Setup] public Sound? dialogueVOClip { get; private set; }

        /// <summary>Something happens while it is said.</summary>
        [Setup] public bool shouldTriggerAction { get; private set; }
    }
}
