using Game.WorldModel.Made;

namespace Game.Gallery;

/// <summary>One of the player's things on its way to the gallery.</summary>
public sealed class ObjectDataToUpload
{
    /// <summary>Its pictures, below the data folder.</summary>
    public List<string>? files { get; set; }

    /// <summary>Its name without its maker: what the gallery's records know it by.</summary>
    public string object_id { get; set; } = "";

    public DiyObjectType imageType { get; set; }

    /// <summary>Its whole name.</summary>
    public string original_object_id { get; set; } = "";

    /// <summary>What is to be done with a thing or scene, or has been. The gallery and the file of <see cref="UploadedObjectLibrary"/> know these names.</summary>
    public enum ObjectUploadingState
    {
        /// <summary>It was given before, and has been changed since.</summary>
        update = 0,

        /// <summary>It has never been given.</summary>
        insert = 1,

        /// <summary>It is in the gallery as it is here.</summary>
        uploaded = 2,

        /// <summary>Somebody else made it.</summary>
        downloaded = 3,
    }
}
