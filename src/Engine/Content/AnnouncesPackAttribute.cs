namespace Engine.Content;

/// <summary>
/// An asset whose references name what comes with a pack. In play it may not be here yet, and nobody complains; the check sees all packs, and does.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AnnouncesPackAttribute : Attribute;
