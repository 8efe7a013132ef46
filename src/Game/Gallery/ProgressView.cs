using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>
/// The parts of a screen that show a transfer.
/// Only one of <paramref name="StartPart"/>, <paramref name="RunningPart"/>, <paramref name="Retry"/> and <paramref name="Done"/>
/// is visible at a time.
/// </summary>
/// <param name="StartPart">Starts the transfer.</param>
/// <param name="RunningPart">Visible during the transfer.</param>
/// <param name="Cancel">Cancels the transfer while it is running.</param>
/// <param name="TooFull">Visible with <paramref name="Done"/> if a scene contains too much to be uploaded.</param>
internal sealed record ProgressView(
    Trellum.UI.Overlay Overlay, Label Message, SceneObject StartPart, SceneObject RunningPart, Button Cancel, Button Retry, Button Done,
    SceneObject? TooFull = null);
