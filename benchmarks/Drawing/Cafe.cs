/*
 * Turns a layout in picture units into sprites of the current scene. Build first lays the
 * stretched surfaces of wall and floor, then stands the furniture and things of the layout on them
 * at their own size. Both ways end in Place, which converts to scene units. All sprites get z 0,
 * so the order of the calls decides what is in front, and moving a line or an entry of the layout
 * changes the picture.
 */
using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Benchmarks.Drawing;

/// <summary>The café of the town with everything that stands in it, as the artists laid it out.</summary>
public static class Cafe
{
    /// <summary>Width in picture units; the height is that of the view.</summary>
    public const float Width = 2670;

    /// <summary>
    /// Air is added to the y of whatever is placed with Stand, so things end 4 units lower than
    /// their coordinates say.
    /// </summary>
    private const float Air = 4, Height = 1000;

    // Where the middle of the lower edge stands; x to the right, y down.
    private const string Layout = """
        room/wall/glow 832 426, room/wall/glow 1474 426, room/wall/glow 2130 426, furniture/cafe-window 290 480, room/furniture/plant 660 772,
        furniture/cafe-rug 290 890, furniture/sofa 290 770, room/things/teddy 330 640, furniture/menu-board 1150 290, furniture/cafe-counter-back 1304 750,
        things/ice-cream 1050 422, things/glass 1050 434, things/glass 1126 434, things/knife 1252 430, things/croissant 1076 536, things/muffin 1174 536,
        things/muffin 1250 536, things/pizza 1090 646, things/pancakes 1240 646, furniture/cafe-counter-front 1304 750, furniture/coffee-machine 1470 560,
        things/coffee 1434 538, furniture/shelf-wall 1830 330, things/flour 1730 190, things/sugar 1810 190, things/honey 1912 190, things/soup 1750 310,
        things/salad 1890 310, furniture/kitchen-sink 1762 750, furniture/range 2017 750, things/pot 1954 554, furniture/worktop 2252 750,
        furniture/mixer 2262 552, things/wooden-spoon 2240 566, furniture/oven-pipe 2514 356, furniture/oven-open 2514 760, things/pizza 2514 580,
        furniture/table-round 850 930, things/hot-chocolate 766 744, things/cake-stand 878 738, room/things/cake 878 668, furniture/stool 668 940,
        furniture/stool 1034 940, furniture/table-round 1730 970, things/tray 1720 790, things/burger 1680 778, things/fries 1762 778,
        furniture/stool 1548 976, furniture/stool 1914 976, furniture/lamp-hanging-on 832 282, furniture/lamp-hanging-on 1474 282, furniture/lamp-hanging-on 2130 282
        """;

    /// <summary>Builds it into the scene, back to front, from the pictures of a content folder.</summary>
    public static void Build(PicturePack pack)
    {
        // The surfaces join without gaps: the wall ends at 478, where the wainscot starts, and
        // that ends at 658, where the skirting starts. The skirting reaches down to 702 and is
        // laid after the floor, so it covers the floor's upper edge at 700.
        Lay(pack, "town/wall/cafe-wall", 0, -2, Width, 480);
        Lay(pack, "town/wall/cafe-wainscot", 0, 478, Width, 180);
        // The right part starts at x 1632 and runs to the edge of the café. The ledge ends at 370,
        // where the splashback starts.
        Lay(pack, "room/wall/splashback", 1632, 370, Width - 1632, 288);
        Lay(pack, "town/wall/cafe-tile-ledge", 1632, 344, Width - 1632, 26);
        Lay(pack, "town/wall/cafe-floor", 0, 700, Width, 300);
        Lay(pack, "room/wall/skirting", 0, 658, Width, 44);
        // Stand adds Air again, so the post ends exactly at 700, the top of the floor.
        Stand(pack, "town/wall/cafe-post", 1616, 700 - Air);
        // Trimming also removes the line breaks and indentation of the layout. A comma at its end
        // would give an empty entry, for which there are no coordinates to read.
        foreach (var item in Layout.Split(',', StringSplitOptions.TrimEntries))
        {
            var words = item.Split(' ');
            // Only names from the room folder are complete; "things/pizza" becomes
            // "town/things/pizza".
            var name = words[0].StartsWith("room/", StringComparison.Ordinal) ? words[0] : $"town/{words[0]}";
            Stand(pack, name, float.Parse(words[1], CultureInfo.InvariantCulture), float.Parse(words[2], CultureInfo.InvariantCulture));
        }
    }

    public static Sprite Stand(PicturePack pack, string name, float x, float y) => Place(Picture.FromPack(pack, name), x, y + Air, null);

    /// <summary>
    /// Converts a rectangle given by its upper left corner to the middle of its lower edge, which
    /// is what Place expects. The floor becomes x 1335, y 1000 with a size of 26.7 by 3 scene
    /// units.
    /// </summary>
    private static void Lay(PicturePack pack, string name, float left, float top, float width, float height) =>
        Place(Picture.FromPack(pack, name), left + width / 2, top + height, new Vector2(width, height) / 100);

    private static Sprite Place(Picture picture, float x, float y, Vector2? size)
    {
        // A scene unit is 100 picture units, the origin is the middle of the view, and y changes
        // from down to up. The sofa at 290, 770 reaches here with y 774 and gets the position
        // (-10.45, -2.74).
        var thing = new SceneObject(picture.Name) { Position = new Vector3((x - Width / 2) / 100, (Height / 2 - y) / 100, 0) };
        return thing.Add<Sprite>(sprite => (sprite.Picture, sprite.Size) = (picture, size));
    }
}
