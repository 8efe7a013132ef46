namespace Engine.Objects;

/// <summary>On a static field: what it holds follows from the program and its files, whichever game is played. So it need not be put back when another one begins.</summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class SameForEveryGameAttribute : Attribute;
