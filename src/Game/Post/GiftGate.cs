using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.App.Storing;
using Game.Guided;

namespace Game.Post;

/// <summary>Before something of a child's leaves the machine for the first time, a grown-up says so: a year of birth, then the terms. Who turns back leaves nothing waiting.</summary>
[NotForPacks]
public sealed class GiftGate : Component
{
    [Setup] private AgeVerifier ageVerifier = null!;
    [Setup] private Trellum.UI.Overlay termsOverlay = null!;

    private bool isOldEnough;

    /// <summary>Things may be given.</summary>
    public bool IsOpen => Settings.GetInt(StorageKeys.AGE_VERIFICATION_DONE) == 1 && Settings.GetInt(StorageKeys.TERMS_ACCEPTED) == 1;

    protected override void OnCreated() => ageVerifier.OnAgeVerificationSuccessfulEvent += SaveAgeVerification;

    protected override void OnDestroyed() => ageVerifier.OnAgeVerificationSuccessfulEvent -= SaveAgeVerification;

    /// <summary>Leads through what is left to ask. Afterwards <see cref="IsOpen"/> says how it went.</summary>
    public IEnumerator<Wait> Pass()
    {
        if (Settings.GetInt(StorageKeys.AGE_VERIFICATION_DONE) != 1)
        {
            var question = ageVerifier.Get<Trellum.UI.Overlay>()!;
            question.Show();
            yield return Wait.Until(() => isOldEnough || !question.IsOverlayActive);
        }
        if (Settings.GetInt(StorageKeys.AGE_VERIFICATION_DONE) == 1 && Settings.GetInt(StorageKeys.TERMS_ACCEPTED) != 1)
        {
            termsOverlay.Show();
            yield return Wait.Until(() => !termsOverlay.IsOverlayActive);
        }
        if (IsOpen) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.UploadingMessage);
    }

    /// <summary>A grown-up has been here; nobody is asked again.</summary>
    [Operation]
    public void SaveAgeVerification()
    {
        isOldEnough = true;
        Settings.SetInt(StorageKeys.AGE_VERIFICATION_DONE, 1);
    }
}
