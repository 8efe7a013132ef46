namespace Engine.Drawing;

/// <summary>Decides by itself which parts of its object are seen: a door that is open or shut. A likeness asks it once, and leaves it out.</summary>
public interface IShapesLooks
{
    void ShapeLooks();
}
