namespace Backend.Records;

/// <summary>A page of objects.</summary>
public sealed class GalleryInfo : Page<Gallery>;
