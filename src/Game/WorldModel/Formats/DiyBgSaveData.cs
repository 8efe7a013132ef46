/*
 * Keeps a room's wall and floor choices in parallel maps that a single Visit both saves and loads
 * by position.
 */
using System.Numerics;
using Engine.Drawing;

namespace Game.WorldModel.Formats;

/// <summary>The save record of the walls and floors that the player chose, by section of the background picker.</summary>
public sealed class DiyBgSaveData : ISaveRecord<DiyBgSaveData>
{
    /// <summary>
    /// In downloaded rooms, GameData changes player-made looks to their local names, or to "#" if
    /// they weren't downloaded.
    /// </summary>
    public Dictionary<string, string>? bgReskinnerMap;
    public Dictionary<string, Vector3>? diyBgPositionMap;
    public Dictionary<string, Vector3>? diyBgScaleMap;
    public Dictionary<string, Color>? bgColorMap;
    public Dictionary<string, string>? bgColorInHexMap;
    public Dictionary<string, float>? bgSliderValueMap;

    /// <summary>
    /// Written as the array's length, so it must match the Next calls in Visit.
    /// </summary>
    static int ISaveRecord<DiyBgSaveData>.FieldCount => 6;

    static void ISaveRecord<DiyBgSaveData>.Visit(DiyBgSaveData walls, ref SaveFields fields)
    {
        fields.Next(ref walls.bgReskinnerMap);
        fields.Next(ref walls.diyBgPositionMap);
        fields.Next(ref walls.diyBgScaleMap);
        // Null in records that end before this entry.
        fields.Next(ref walls.bgColorMap);
        fields.Next(ref walls.bgColorInHexMap);
        fields.Next(ref walls.bgSliderValueMap);
    }
}
