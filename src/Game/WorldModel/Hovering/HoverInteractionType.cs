namespace Game.WorldModel.Hovering;

/// <summary>The moments of holding a thing over a place.</summary>
public enum HoverInteractionType { None, OnHoverEnter, OnHoverComplete, OnHoverExit }
