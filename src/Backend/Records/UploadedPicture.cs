namespace Backend.Records;

/// <summary>One of an uploaded object's pictures.</summary>
public class UploadedPicture
{
    /// <summary>The file name in the game that sends it.</summary>
    public string name { get; set; } = "";

    /// <summary>PNG as base64.</summary>
    public string image { get; set; } = "";
}
