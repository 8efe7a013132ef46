using Backend.Records;

namespace Game.Gallery;

/// <summary>A thing as the gallery takes it.</summary>
public sealed class DIYObjectUploadData : ObjectUpload;
