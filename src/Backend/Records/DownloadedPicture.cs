namespace Backend.Records;

/// <summary>One of the pictures that a fetched thing is made of.</summary>
public class DownloadedPicture
{
    public string name { get; set; } = "";
    public string image { get; set; } = "";
    public int image_status { get; set; }
}
