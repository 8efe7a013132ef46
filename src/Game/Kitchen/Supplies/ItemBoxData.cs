namespace Game.Kitchen.Supplies;

/// <summary>One thing in a lucky dip: the name of its template, and how often it comes against others.</summary>
public readonly record struct ItemBoxData(string name, int weight);
