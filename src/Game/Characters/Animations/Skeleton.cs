using Engine.Objects;

namespace Game.Characters.Animations;

/// <summary>All bones of a character. They are reset when it is hidden, so that it doesn't reappear in the middle of a jump.</summary>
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
