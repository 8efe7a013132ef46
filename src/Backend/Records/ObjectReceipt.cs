namespace Backend.Records;

/// <summary>The response to an uploaded object.</summary>
public class ObjectReceipt
{
    public string status { get; set; } = "";

    /// <summary>The object's id in the gallery.</summary>
    public string diy_object_id { get; set; } = "";

    public string flag { get; set; } = "";
}
