namespace Backend.Records;

/// <summary>The large pictures of a scene.</summary>
public class Screenshots
{
    public List<string> display_images { get; set; } = [];
}
