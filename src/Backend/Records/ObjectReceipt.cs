namespace Backend.Records;

/// <summary>The answer to a thing that was sent.</summary>
public class ObjectReceipt
{
    public string status { get; set; } = "";

    /// <summary>The gallery's id for it.</summary>
    public string diy_object_id { get; set; } = "";

    public string flag { get; set; } = "";
}
