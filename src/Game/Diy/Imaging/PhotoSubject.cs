namespace Game.Diy.Imaging;

/// <summary>The subject of a photo. It selects the introduction before the first photo, and the frame in the viewfinder.</summary>
public enum PhotoSubject { Item, Drawing, Person, Face }
