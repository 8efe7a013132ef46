using Backend.Records;

namespace Game.Gallery;

/// <summary>An object that is uploaded to the gallery.</summary>
public sealed class DIYObjectUploadData : ObjectUpload;
