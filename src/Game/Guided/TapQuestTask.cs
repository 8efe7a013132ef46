using Engine.Objects;

namespace Game.Guided;

/// <summary>Marks what a quest asks to be tapped. No quest asks yet.</summary>
public sealed class TapQuestTask : Component;
