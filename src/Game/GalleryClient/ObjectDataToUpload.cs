using Game.WorldModel.DiyObjects;

namespace Game.GalleryClient;

/// <summary>One of the player's objects that is to be uploaded.</summary>
public sealed class ObjectDataToUpload
{
    /// <summary>Its pictures, relative to the data folder; null for a copy.</summary>
    public List<string>? files { get; set; }

    /// <summary>The name without the device's id, by which <see cref="UploadedObjectLibrary"/> knows the object.</summary>
    public string object_id { get; set; } = "";

    public DiyObjectType imageType { get; set; }

    /// <summary>The name of an <see cref="ObjectUploadingState"/>, which tells the gallery what to do.</summary>
    public string operation_type { get; set; } = nameof(ObjectUploadingState.insert);

    /// <summary>The gallery's id, if the object was uploaded before.</summary>
    public string user_image_id { get; set; } = "";

    /// <summary>The full name; for a copy, that of the original character.</summary>
    public string original_object_id { get; set; } = "";

    /// <summary>Whether this is one of the game's own characters, dressed by the player.</summary>
    public bool IsCopy => files is null;

    /// <summary>
    /// The state of an object or scene, or what the gallery has to do with it.
    /// The names are sent, and saved by <see cref="UploadedObjectLibrary"/>.
    /// </summary>
    public enum ObjectUploadingState
    {
        /// <summary>Was uploaded, and has changed since.</summary>
        update = 0,

        /// <summary>Was never in this gallery: it is new, or was downloaded from another one.</summary>
        insert = 1,

        /// <summary>Was uploaded, and hasn't changed since.</summary>
        uploaded = 2,

        /// <summary>Was made by another player.</summary>
        downloaded = 3,
    }
}
