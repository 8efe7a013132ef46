namespace Engine.Content;

/// <summary>An asset as it stands in a file, not yet made.</summary>
internal sealed record AssetText(ContentFolder Folder, string TypeName, string Key, MapNode Values);
