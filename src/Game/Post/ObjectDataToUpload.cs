using Game.WorldModel.Made;

namespace Game.Post;

/// <summary>One of the player's things on its way to the gallery.</summary>
public sealed class ObjectDataToUpload
{
    /// <summary>Its pictures, below the data folder. A copy has none.</summary>
    public List<string>? files { get; set; }

    /// <summary>Its name without its maker: what the gallery's records know it by.</summary>
    public string object_id { get; set; } = "";

    public DiyObjectType imageType { get; set; }

    /// <summary>The name of an <see cref="ObjectUploadingState"/>: what the gallery is to do with it.</summary>
    public string operation_type { get; set; } = nameof(ObjectUploadingState.insert);

    /// <summary>The gallery's id, if it was given before.</summary>
    public string user_image_id { get; set; } = "";

    /// <summary>Its whole name; for a copy, the name of whom it is made after.</summary>
    public string original_object_id { get; set; } = "";

    /// <summary>One of the game's own people, dressed by the player.</summary>
    public bool IsCopy => files is null;

    /// <summary>What is to be done with a thing or scene, or has been. The gallery and the file of <see cref="UploadedObjectLibrary"/> know these names.</summary>
    public enum ObjectUploadingState
    {
        /// <summary>It was given before, and has been changed since.</summary>
        update = 0,

        /// <summary>This gallery never had it: it is new, or was fetched from another one.</summary>
        insert = 1,

        /// <summary>It is in the gallery as it is here.</summary>
        uploaded = 2,

        /// <summary>Somebody else made it.</summary>
        downloaded = 3,
    }
}
