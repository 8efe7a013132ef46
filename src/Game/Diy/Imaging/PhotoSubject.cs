namespace Game.Diy.Imaging;

/// <summary>What a photo is of: it decides which story is told before the first one, and what lies on the finder.</summary>
public enum PhotoSubject { Thing, Drawing, Person, Face }
