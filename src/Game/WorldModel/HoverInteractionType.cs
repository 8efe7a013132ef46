namespace Game.WorldModel;

/// <summary>The moments of holding a thing over a place.</summary>
public enum HoverInteractionType { None, OnHoverEnter, OnHoverComplete, OnHoverExit }
