namespace Game.App.Cameras;

/// <summary>Width and height in world units.</summary>
public record struct Size(float width, float height);
