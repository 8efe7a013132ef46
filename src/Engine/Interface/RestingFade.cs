using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Makes a control pale, or what lies on it, while it may not be used.</summary>
internal sealed class RestingFade : Fade;
