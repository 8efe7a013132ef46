namespace Engine.Content;

/// <summary>Values one after the other.</summary>
public sealed record ListNode(Origin Origin, IReadOnlyList<Node> Items) : Node(Origin)
{
    public override string Describe() => "a list";
}
