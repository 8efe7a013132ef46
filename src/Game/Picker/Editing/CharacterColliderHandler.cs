using Engine.Objects;
using Engine.Physics;

namespace Game.Picker.Editing;

/// <summary>In the room somebody made from photos is touched as a whole; on the mat, a finger finds each part of her.</summary>
public sealed class CharacterColliderHandler : Component
{
    [Setup] private Box? wholeCharacterCollider;
    [Setup] private Box? mouthCollider;
    [Setup] private List<Box> multipleCharacterColliders = [];
    [Setup] private bool isSingleImage;

    /// <summary>She is one picture and has no parts.</summary>
    public bool IsSingleImage => isSingleImage;

    protected override void OnCreated()
    {
        if (!isSingleImage) DisableCharacterEditingSetup();
    }

    public void SetupCharacterForEditing() => Switch(areParts: true);

    public void DisableCharacterEditingSetup() => Switch(areParts: false);

    private void Switch(bool areParts)
    {
        wholeCharacterCollider?.Enabled = !areParts;
        mouthCollider?.Enabled = !areParts;
        foreach (var part in multipleCharacterColliders) part.Enabled = areParts;
    }
}
