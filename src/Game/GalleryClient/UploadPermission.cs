using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.App.Storing;
using Game.Guided;

namespace Game.GalleryClient;

/// <summary>Asks for a grown-up's permission before the first upload: a year of birth, then the terms.</summary>
[NotForPacks]
public sealed class UploadPermission : Component
{
    [Setup] private AgeVerifier ageVerifier = null!;
    [Setup] private Trellum.UI.Overlay termsOverlay = null!;

    private bool isOldEnough;

    /// <summary>Whether uploads are allowed.</summary>
    public bool IsGranted => Settings.GetInt(StorageKeys.AGE_VERIFICATION_DONE) == 1 && Settings.GetInt(StorageKeys.TERMS_ACCEPTED) == 1;

    protected override void OnCreated() => ageVerifier.OnAgeVerificationSuccessfulEvent += SaveAgeVerification;

    protected override void OnDestroyed() => ageVerifier.OnAgeVerificationSuccessfulEvent -= SaveAgeVerification;

    /// <summary>
    /// Asks both questions unless uploads are allowed, and waits for the answers.
    /// <see cref="IsGranted"/> contains the result, also if a question was closed.
    /// </summary>
    public IEnumerator<Wait> RequestPermission()
    {
        if (!IsGranted)
        {
            // The year is asked again, because a child could accept the terms that a grown-up has closed.
            isOldEnough = false;
            var overlay = ageVerifier.Get<Trellum.UI.Overlay>()!;
            overlay.Show();
            yield return Wait.Until(() => isOldEnough || !overlay.IsOverlayActive);
            if (!isOldEnough) yield break;
            termsOverlay.Show();
            yield return Wait.Until(() => !termsOverlay.IsOverlayActive);
        }
        if (IsGranted) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.UploadingMessage);
    }

    /// <summary>Saves that a grown-up has entered a year of birth.</summary>
    [Operation]
    public void SaveAgeVerification()
    {
        isOldEnough = true;
        Settings.SetInt(StorageKeys.AGE_VERIFICATION_DONE, 1);
    }
}
