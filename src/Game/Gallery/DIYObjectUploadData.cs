namespace Game.Gallery;

/// <summary>A thing as the gallery takes it.</summary>
public sealed class DIYObjectUploadData
{
    /// <summary>The name of its kind.</summary>
    public string sub_type { get; set; } = "";
}
