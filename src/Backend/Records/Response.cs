namespace Backend.Records;

/// <summary>A response with one record. The status is "Fail" if the gallery doesn't have it.</summary>
public class Response<T> where T : new()
{
    public string status { get; set; } = "";
    public T data { get; set; } = new();
    public string flag { get; set; } = "";
}
