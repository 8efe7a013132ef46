namespace Backend.Records;

/// <summary>One of the pictures that a thing is made of.</summary>
public class UploadedPicture
{
    /// <summary>The file that it has in the game.</summary>
    public string name { get; set; } = "";

    /// <summary>PNG as base64.</summary>
    public string image { get; set; } = "";
}
