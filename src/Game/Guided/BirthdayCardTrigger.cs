using Engine.Objects;

namespace Game.Guided;

/// <summary>Remembers, for as long as the game runs, that the birthday card was opened.</summary>
public sealed class BirthdayCardTrigger : Component
{
    public static bool wasBirthdayCardOpened { get; set; }

    [Operation]
    public void OnBirthdayCardOpened() => wasBirthdayCardOpened = true;
}
