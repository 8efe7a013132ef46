namespace Game.UserScenes;

/// <summary>What a catalogue of the content network says of a pack.</summary>
/// <param name="file">Its zip file, beside the catalogue.</param>
/// <param name="size">Of that file, in bytes.</param>
/// <param name="hash">The SHA-256 of that file, in hexadecimal digits.</param>
public sealed record PackEntry(string file, long size, string hash);
