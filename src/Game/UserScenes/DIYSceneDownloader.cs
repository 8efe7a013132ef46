using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Fetches other players' scenes from the gallery. There is no gallery to fetch from yet.</summary>
public sealed class DIYSceneDownloader : Component;
