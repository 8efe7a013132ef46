namespace Game.Gallery;

/// <summary>What is sent to the gallery for one thing.</summary>
public static class CreateObjectUploadData
{
    /// <summary>The thing sent last, until somebody has taken note of it.</summary>
    public static DIYObjectUploadData? LastObjectUploadedData { get; set; }

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData
    {
        /// <summary>The gallery's id for what was sent.</summary>
        public string diy_object_id { get; set; } = "";
    }
}
