using Engine.Objects;

namespace Engine.Content;

/// <summary>For whom a value is read.</summary>
/// <param name="Object">References are seen from here; null for assets, which stand nowhere.</param>
/// <param name="Key">What <c>$key</c> stands for.</param>
/// <param name="MayComeLater">What a reference names need not be there yet.</param>
internal readonly record struct Viewpoint(SceneObject? Object, string Key, bool MayComeLater = false);
