namespace Game.WorldModel.Snapping;

/// <summary>A component that can keep its item from snapping to a nearby point: food at a mouth is eaten instead.</summary>
public interface ISnapFilter
{
    bool PreventsSnapping { get; }
}
