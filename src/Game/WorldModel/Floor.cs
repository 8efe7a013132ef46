using Engine.Objects;

namespace Game.WorldModel;

/// <summary>The ground of a scene: whatever finds nothing else ends here.</summary>
public class Floor : Surface
{
    [Setup] private bool makeObjectsChildOfFloor;

    /// <summary>Things that land here travel with it.</summary>
    public bool MakeObjectsChildOfFloor => makeObjectsChildOfFloor;

    protected override int LandingLayer => World.FloorLayer;
}
