using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Diy.Imaging;

/// <summary>A person put together from photos. Nobody can take the photos yet; those that are there are laid as their maker left them.</summary>
public sealed class CreateCharacterFromImages : Component
{
    [Setup] private List<CharacterData> characterDataList = [];

    public enum BodyPartLabels { Head, Top, ShoeRight, ShoeLeft, ArmRight, ArmLeft, LegRight, LegLeft, Pants, Blinking, EatMouthOpen, EatMouthClose, Laugh, Smile, singleImage }

    /// <summary>Lays the parts as they were saved for this character. Without a save they stay as they are.</summary>
    public void DeserializeData(string characterID)
    {
        foreach (var saved in Get<DIYImageDataSerializer>()?.DeserializeData(characterID).imageData ?? [])
        {
            if (characterDataList.Find(part => part.bodyPartName == saved.bp)?.targetSpriteRenderer.Object is not { } part) continue;
            (part.LocalPosition, part.LocalScale) = (saved.p, saved.s);
            part.LocalAngle = float.RadiansToDegrees(2 * MathF.Atan2(saved.r.Z, saved.r.W));
        }
    }

    /// <summary>A part of the body, and the picture that shows it.</summary>
    public sealed class CharacterData
    {
        [Setup] public string bodyPartName { get; private set; } = "";
        [Setup] public Sprite targetSpriteRenderer { get; private set; } = null!;
    }
}
