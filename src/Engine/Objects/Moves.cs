using System.Numerics;

namespace Engine.Objects;

/// <summary>Steps towards a goal that end exactly on it, so that "arrived" can be tested by equality.</summary>
public static class Moves
{
    public static float Towards(float from, float to, float step) => MathF.Abs(to - from) <= step ? to : from + MathF.CopySign(step, to - from);

    public static Vector2 Towards(Vector2 from, Vector2 to, float step)
    {
        var distance = Vector2.Distance(from, to);
        return distance <= step ? to : from + (to - from) * (step / distance);
    }

    public static Vector3 Towards(Vector3 from, Vector3 to, float step)
    {
        var distance = Vector3.Distance(from, to);
        return distance <= step ? to : from + (to - from) * (step / distance);
    }
}
