using Engine.Objects;

namespace Game.Gallery;

/// <summary>Keeps the things that come from the gallery. There is no gallery yet, so none come.</summary>
public sealed class SaveDownloadedObjects : Component;
