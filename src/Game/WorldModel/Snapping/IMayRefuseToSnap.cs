namespace Game.WorldModel.Snapping;

/// <summary>A part that may have something better in mind for its thing than a free place nearby.</summary>
public interface IMayRefuseToSnap
{
    bool RefusesToSnap { get; }
}
