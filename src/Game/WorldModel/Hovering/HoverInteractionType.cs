namespace Game.WorldModel.Hovering;

/// <summary>The moments of hovering: an item is held over a point, has been there long enough, or leaves it.</summary>
public enum HoverInteractionType { None, OnHoverEnter, OnHoverComplete, OnHoverExit }
