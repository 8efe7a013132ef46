namespace Game.Diy.Imaging;

/// <summary>Makes people out of photos. So far only their parts have names.</summary>
public static class CreateCharacterFromImages
{
    public enum BodyPartLabels { Head, Top, ShoeRight, ShoeLeft, ArmRight, ArmLeft, LegRight, LegLeft, Pants, Blinking, EatMouthOpen, EatMouthClose, Laugh, Smile, singleImage }
}
