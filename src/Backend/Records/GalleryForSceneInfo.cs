namespace Backend.Records;

/// <summary>A page of scenes.</summary>
public sealed class GalleryForSceneInfo : Page<GallerySceneData>;
