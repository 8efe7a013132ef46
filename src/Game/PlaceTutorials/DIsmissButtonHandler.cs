using Engine.Objects;

namespace Game.PlaceTutorials;

/// <summary>Hides its button once the birthday card has been opened.</summary>
public sealed class DIsmissButtonHandler : Component
{
    protected override void OnEnabled() => StartRoutine(HideIfOpened());

    private IEnumerator<Wait> HideIfOpened()
    {
        yield return Wait.Frame;
        if (BirthdayCardTrigger.wasBirthdayCardOpened) Object.Active = false;
    }
}
