using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>What a screen has to show how something travels. Of the offer, the way, and the buttons at its end, one is seen at a time.</summary>
/// <param name="Offer">Begins it.</param>
/// <param name="Way">While it is under way.</param>
/// <param name="Cancel">On the way, stops it.</param>
/// <param name="TooFull">Beside <paramref name="Done"/>, if it can't go at all.</param>
internal sealed record ProgressView(Trellum.UI.Overlay Overlay, Label Message, SceneObject Offer, SceneObject Way, Button Cancel, Button Retry, Button Done, SceneObject? TooFull = null);
