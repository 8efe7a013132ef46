namespace Backend.Records;

/// <summary>Some of what the gallery has of a kind, the newest first. Its status is "Fail" if there is nothing more.</summary>
public class Page<T>
{
    public string status { get; set; } = "";
    public List<T> data { get; set; } = [];
    public string flag { get; set; } = "";
}
