using Engine.Objects;

namespace Game.Characters.Animations;

/// <summary>All bones of a person. Hidden in the middle of a jump, she comes back standing.</summary>
public sealed class Skeleton : Component
{
    private List<Bone> bones = [];

    protected override void OnCreated()
    {
        bones = Object.AllBelow<Bone>(inactiveToo: true);
        foreach (var bone in bones) bone.SaveDefaultValues();
    }

    protected override void OnDisabled() => ResetBones();

    public void ResetBones()
    {
        foreach (var bone in bones) bone.ResetToDeafultValues();
    }
}
