using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>
/// While somebody new gets her photos, a part and the one that mirrors it are moved, sized and turned as one: both arms show the same photo,
/// and whoever lays one of them right means both.
/// </summary>
public sealed class EditCharacterScale : Component
{
    [Setup] private List<SelectableComponentData> selectableComponentDataList = [];
    [Setup] private List<FlipData> flipDataList = [];

    private SceneObject? lastSelectedGameObject;
    private SceneObject? flipLastSelectedGameObject;
    private Vector3 lastPosition;
    private Vector3 lastScale;
    private float lastAngle;

    /// <summary>The part that follows, if there is one.</summary>
    public string? Follower { get; private set; }

    protected override void OnCreated() => CreateMultipleSprite.OnScalingFinishedEvent += RemoveSelectable;

    protected override void OnDestroyed() => CreateMultipleSprite.OnScalingFinishedEvent -= RemoveSelectable;

    protected override void OnLateFrame()
    {
        if (lastSelectedGameObject.Alive() is not { } part || flipLastSelectedGameObject.Alive() is not { } twin) return;
        var moved = part.LocalPosition - lastPosition;
        if (moved != default) twin.LocalPosition += moved with { X = -moved.X };
        if (part.LocalAngle != lastAngle) twin.LocalAngle -= part.LocalAngle - lastAngle;
        if (part.LocalScale != lastScale) twin.LocalScale *= part.LocalScale / lastScale;
        twin.Get<Sprite>()!.Highlight = part.Get<Sprite>()!.Highlight;
        TakeNote();
    }

    /// <summary>From now on the twin of this part follows it.</summary>
    public void SetSelectable(string bodyPart)
    {
        RemoveSelectable();
        Follower = flipDataList.Find(pair => pair.setOne == bodyPart)?.setTwo;
        (lastSelectedGameObject, flipLastSelectedGameObject) = (Find(bodyPart), Find(Follower));
        TakeNote();

        SceneObject? Find(string? label) => selectableComponentDataList.Find(its => its.bodyPart == label)?.gameObjectsData.targetGameObject;
    }

    /// <summary>Each part is by itself again.</summary>
    public void RemoveSelectable()
    {
        flipLastSelectedGameObject.Alive()?.Get<Sprite>()!.Highlight = null;
        (lastSelectedGameObject, flipLastSelectedGameObject, Follower) = (null, null, null);
    }

    /// <summary>Both lie where they shall be; only what fingers do from now on counts.</summary>
    public void TakeNote()
    {
        if (lastSelectedGameObject.Alive() is { } part) (lastPosition, lastScale, lastAngle) = (part.LocalPosition, part.LocalScale, part.LocalAngle);
    }

    /// <summary>A part, and what shows it.</summary>
    public sealed class SelectableComponentData
    {
        [Setup] public string bodyPart { get; private set; } = "";
        [Setup] public GameObjectsData gameObjectsData { get; private set; } = null!;
    }

    public sealed class GameObjectsData
    {
        [Setup] public SceneObject targetGameObject { get; private set; } = null!;
    }

    /// <summary>A part, and the one that follows it.</summary>
    public sealed class FlipData
    {
        [Setup] public string setOne { get; private set; } = "";
        [Setup] public string setTwo { get; private set; } = "";
    }
}
