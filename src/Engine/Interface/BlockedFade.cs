using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Fades a control that may not be used, or the objects on it.</summary>
internal sealed class BlockedFade : Fade;
