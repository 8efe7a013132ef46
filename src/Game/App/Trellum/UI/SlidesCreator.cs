/*
 * Turns pictures into pages by copying a template, filling in the picture and handing the page to
 * slideView, which counts it and adds a dot. With destroyAllOnDismiss, dismissing the overlay on
 * the same object clears the pages.
 */
using Engine.Drawing;
using Engine.Objects;

namespace Trellum.UI;

/// <summary>Adds pages with pictures to a slide view.</summary>
public sealed class SlidesCreator : Component
{
    [Setup] private HorizontalSlideView slideView = null!;
    [Setup] private ImageSlide slideTemplate = null!;
    [Setup] private bool autoRescaleImages;
    [Setup] private bool destroyAllOnDismiss;

    private Overlay? overlay;

    protected override void OnCreated()
    {
        overlay = Get<Overlay>();
        if (overlay is not null && destroyAllOnDismiss) overlay.OnDismissedEvent += ClearSlides;
    }

    protected override void OnDestroyed() => overlay?.OnDismissedEvent -= ClearSlides;

    /// <summary>Adds a page for each picture that isn't null.</summary>
    public void Add(IEnumerable<Picture?> pictures)
    {
        foreach (var picture in pictures)
            if (picture is not null) Add(picture);
    }

    /// <summary>
    /// Also removes pages that other code added to the same view through AddSlide.
    /// </summary>
    [Operation]
    public void ClearSlides() => slideView.RemoveAllAddedSlides();

    private void Add(Picture picture)
    {
        var page = slideTemplate.Object.Copy(slideView.ContentParent).Get<ImageSlide>()!;
        page.Object.Active = true;
        page.DisplayImage.Picture = picture;
        if (autoRescaleImages) page.Rescale();
        else page.DisplayImage.SetNativeSize();
        // The page is already a child of ContentParent here, so AddSlide leaves it out when it
        // first counts the existing pages.
        slideView.AddSlide(page.Object);
    }
}
