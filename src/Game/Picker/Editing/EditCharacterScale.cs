using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>
/// Applies changes of a part to its mirrored counterpart while a new character is being made. Both arms, for example, show the same photo,
/// so a player who moves one of them means both.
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

    /// <summary>The counterpart that follows the selected part; null if there is none.</summary>
    public string? Follower { get; private set; }

    protected override void OnCreated() => CreateMultipleSprite.OnScalingFinishedEvent += RemoveSelectable;

    protected override void OnDestroyed() => CreateMultipleSprite.OnScalingFinishedEvent -= RemoveSelectable;

    protected override void OnLateFrame()
    {
        if (lastSelectedGameObject.Alive() is not { } part || flipLastSelectedGameObject.Alive() is not { } counterpart) return;
        var moved = part.LocalPosition - lastPosition;
        if (moved != default) counterpart.LocalPosition += moved with { X = -moved.X };
        if (part.LocalAngle != lastAngle) counterpart.LocalAngle -= part.LocalAngle - lastAngle;
        if (part.LocalScale != lastScale) counterpart.LocalScale *= part.LocalScale / lastScale;
        counterpart.Get<Sprite>()!.Highlight = part.Get<Sprite>()!.Highlight;
        RecordTransform();
    }

    /// <summary>Makes the counterpart of a part follow it from now on.</summary>
    public void SetSelectable(string bodyPart)
    {
        RemoveSelectable();
        Follower = flipDataList.Find(pair => pair.setOne == bodyPart)?.setTwo;
        lastSelectedGameObject = Find(bodyPart);
        flipLastSelectedGameObject = Find(Follower);
        RecordTransform();

        SceneObject? Find(string? label) =>
            selectableComponentDataList.Find(entry => entry.bodyPart == label)?.gameObjectsData.targetGameObject;
    }

    /// <summary>Stops applying changes to the counterpart.</summary>
    public void RemoveSelectable()
    {
        flipLastSelectedGameObject.Alive()?.Get<Sprite>()!.Highlight = null;
        lastSelectedGameObject = null;
        flipLastSelectedGameObject = null;
        Follower = null;
    }

    /// <summary>Records where the part is now, so that only later changes are applied to its counterpart.</summary>
    public void RecordTransform()
    {
        if (lastSelectedGameObject.Alive() is not { } part) return;
        lastPosition = part.LocalPosition;
        lastScale = part.LocalScale;
        lastAngle = part.LocalAngle;
    }

    /// <summary>A part, and the object that shows it.</summary>
    public sealed class SelectableComponentData
    {
        [Setup] public string bodyPart { get; private set; } = "";
        [Setup] public GameObjectsData gameObjectsData { get; private set; } = null!;
    }

    public sealed class GameObjectsData
    {
        [Setup] public SceneObject targetGameObject { get; private set; } = null!;
    }

    /// <summary>A part, and the counterpart that follows it.</summary>
    public sealed class FlipData
    {
        [Setup] public string setOne { get; private set; } = "";
        [Setup] public string setTwo { get; private set; } = "";
    }
}
