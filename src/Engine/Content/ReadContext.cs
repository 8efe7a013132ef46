using Engine.Objects;

namespace Engine.Content;

/// <summary>The context in which a value is read.</summary>
/// <param name="Object">The object from which references are searched; null for assets.</param>
/// <param name="Key">The value that <c>$key</c> stands for.</param>
/// <param name="AllowsMissingAssets">Whether references may name assets that don't exist yet.</param>
internal readonly record struct ReadContext(SceneObject? Object, string Key, bool AllowsMissingAssets = false);
