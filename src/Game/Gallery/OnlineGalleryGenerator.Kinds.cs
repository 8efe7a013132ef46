namespace Game.Gallery;

// The gallery's sections and kinds. Their names are sent to the gallery.
public sealed partial class OnlineGalleryGenerator
{
    public enum ObjectType { Character, Objects, Furniture, Background, Scene }

    public enum SubObjectType
    {
        Single_Image, Multi_Image, Outline, Small, Large, Food, Wallpaper, Floor, BG_Objects, Sofa, Chair, Table, Shelf, Preset_Character,
    }
}
