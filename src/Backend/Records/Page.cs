namespace Backend.Records;

/// <summary>A page of items, the newest first. The status is "Fail" if there are no more.</summary>
public class Page<T>
{
    public string status { get; set; } = "";
    public List<T> data { get; set; } = [];
    public string flag { get; set; } = "";
}
