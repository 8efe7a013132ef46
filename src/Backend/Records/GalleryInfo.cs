namespace Backend.Records;

/// <summary>A page of things.</summary>
public sealed class GalleryInfo : Page<Gallery>;
