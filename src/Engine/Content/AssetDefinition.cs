namespace Engine.Content;

/// <summary>The definition of an asset in a content file.</summary>
internal sealed record AssetDefinition(ContentFolder Folder, string TypeName, string Key, MapNode Values);
