using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Makes pale what lies on a control that may not be used.</summary>
internal sealed class RestingFade : Fade;
