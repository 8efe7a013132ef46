using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>
/// The parts of a screen that show a transfer.
/// Only one of <paramref name="Offer"/>, <paramref name="Way"/>, <paramref name="Retry"/> and <paramref name="Done"/> is visible at a time.
/// </summary>
/// <param name="Offer">Starts the transfer.</param>
/// <param name="Way">Visible during the transfer.</param>
/// <param name="Cancel">Cancels the transfer while it is running.</param>
/// <param name="TooFull">Visible with <paramref name="Done"/> if a scene contains too much to be uploaded.</param>
internal sealed record ProgressView(
    Trellum.UI.Overlay Overlay, Label Message, SceneObject Offer, SceneObject Way, Button Cancel, Button Retry, Button Done,
    SceneObject? TooFull = null);
