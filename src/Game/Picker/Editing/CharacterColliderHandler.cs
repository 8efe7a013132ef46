using Engine.Objects;
using Engine.Physics;

namespace Game.Picker.Editing;

/// <summary>Gives a character made from photos one collider in places, and one for each of its parts in the editor.</summary>
public sealed class CharacterColliderHandler : Component
{
    [Setup] private Box? wholeCharacterCollider;
    [Setup] private Box? mouthCollider;
    [Setup] private List<Box> multipleCharacterColliders = [];
    [Setup] private bool isSingleImage;

    /// <summary>Whether the character is a single picture without parts.</summary>
    public bool IsSingleImage => isSingleImage;

    protected override void OnCreated()
    {
        if (!isSingleImage) DisableCharacterEditingSetup();
    }

    public void SetupCharacterForEditing() => SetColliders(hasOnePerPart: true);

    public void DisableCharacterEditingSetup() => SetColliders(hasOnePerPart: false);

    private void SetColliders(bool hasOnePerPart)
    {
        wholeCharacterCollider?.Enabled = !hasOnePerPart;
        mouthCollider?.Enabled = !hasOnePerPart;
        foreach (var part in multipleCharacterColliders) part.Enabled = hasOnePerPart;
    }
}
