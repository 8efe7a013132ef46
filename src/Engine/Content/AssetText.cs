namespace Engine.Content;

/// <summary>The definition of an asset in a content file.</summary>
internal sealed record AssetText(ContentFolder Folder, string TypeName, string Key, MapNode Values);
