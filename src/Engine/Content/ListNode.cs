namespace Engine.Content;

/// <summary>A list of values.</summary>
public sealed record ListNode(Origin Origin, IReadOnlyList<Node> Items) : Node(Origin)
{
    public override string Describe() => "a list";
}
