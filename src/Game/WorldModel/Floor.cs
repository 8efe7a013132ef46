using Engine.Objects;

namespace Game.WorldModel;

/// <summary>The floor of a scene, where everything lands that finds no other surface.</summary>
public class Floor : Surface
{
    [Setup] private bool makeObjectsChildOfFloor;

    /// <summary>Whether items that land here move with the floor.</summary>
    public bool MakeObjectsChildOfFloor => makeObjectsChildOfFloor;

    protected override int LandingLayer => World.FloorLayer;
}
