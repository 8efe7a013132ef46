using Engine.Objects;

namespace Game.Gallery;

/// <summary>Prepares the player's first visit to the gallery. There is no gallery to visit yet.</summary>
public sealed class OnlineGallerySetupManager : Component;
