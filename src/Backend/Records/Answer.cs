namespace Backend.Records;

/// <summary>One thing that was asked for. Its status is "Fail" if the gallery doesn't have it.</summary>
public class Answer<T> where T : new()
{
    public string status { get; set; } = "";
    public T data { get; set; } = new();
    public string flag { get; set; } = "";
}
