using System.Numerics;
using Engine.Objects;

namespace Game.Characters.Animations;

/// <summary>A joint of a character that is made from photos. It remembers its original position and angle.</summary>
public sealed class Bone : Component
{
    private Vector3 defaultPosition;
    private float defaultRotation;

    public void SaveDefaultValues()
    {
        defaultPosition = Object.LocalPosition;
        defaultRotation = Object.LocalAngle;
    }

    public void ResetToDeafultValues()
    {
        Object.LocalPosition = defaultPosition;
        Object.LocalAngle = defaultRotation;
    }
}
