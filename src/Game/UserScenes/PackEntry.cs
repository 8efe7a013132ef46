namespace Game.UserScenes;

/// <summary>The entry for a pack in a catalogue of the content network.</summary>
/// <param name="file">The name of the zip file, which is in the same folder as the catalogue.</param>
/// <param name="size">The size of the zip file in bytes.</param>
/// <param name="hash">The SHA-256 of the zip file, in lower-case hexadecimal digits.</param>
public sealed record PackEntry(string file, long size, string hash);
