namespace Game.Kitchen.Supplies;

/// <summary>The name of a template, and its relative probability.</summary>
public readonly record struct ItemBoxData(string name, int weight);
