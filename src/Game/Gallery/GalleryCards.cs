using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>
/// The cards of a page, in a grid that can be scrolled. Scenes that exist here come first, then all others in the gallery's order.
/// </summary>
/// <param name="template">Copied for each card.</param>
internal sealed class GalleryCards(OnlineGalleryGenerator page, bool isForScene, ObjectGalleryButton template, ScrollView view)
{
    private readonly Grid gridLayoutGroup = view.Content.Get<Grid>()!;
    private readonly ScrollViewCuller culler = view.Get<ScrollViewCuller>()!;
    private readonly List<ObjectGalleryButton> uploadedGalleryButtons = []; // of scenes by the player

    /// <summary>The kind of objects that is shown; null for all.</summary>
    public string? Kind { get; set; }

    public bool IsEmpty => CurrentGalleryButtonsMap.Count == 0;

    /// <summary>The number of cards of the selected kind.</summary>
    public int ShownCount => CurrentGalleryButtonsMap.Values.Count(IsOfSelectedKind);

    public int ColumnsThatFit => gridLayoutGroup.ColumnsThatFit;

    /// <summary>Whether less than a window of cards is left below, or the cards don't fill the window.</summary>
    public bool IsEndNear
    {
        get
        {
            var content = Frame.Of(view.Content).Size.Y;
            var window = Frame.Of(view.Object).Size.Y;
            return content <= window || view.NormalizedPosition.Y * (content - window) < window;
        }
    }

    /// <summary>The cards by the gallery's ids, in the order in which they were created.</summary>
    private OrderedDictionary<string, ObjectGalleryButton> CurrentGalleryButtonsMap { get; } = [];

    /// <summary>Updates the item's card. Returns false if it has none.</summary>
    public bool Update(GalleryItem item)
    {
        if (!CurrentGalleryButtonsMap.TryGetValue(item.Id, out var card)) return false;
        card.Draw(item, isForScene, page);
        return true;
    }

    /// <summary>Adds a card for an item of the gallery's list.</summary>
    public void Add(GalleryItem item, CardList list)
    {
        var card = Add(item);
        if (!IsInFront(card)) card.Object.SiblingIndex = FindIndex(list, item.Id);
    }

    /// <summary>
    /// Adds the downloaded scenes, which are shown without a connection as well. Each card moves to the front, so the newest ends up first.
    /// </summary>
    public void InitializeDownloadedSceneButtons()
    {
        foreach (var scene in Caching.GetDownloadedScenesData())
            if (!CurrentGalleryButtonsMap.ContainsKey(scene.scene_id)) Add(GalleryItem.FromScene(scene));
    }

    /// <summary>Removes a card, unless it shows another player's scene that exists here and can still be played.</summary>
    public void Remove(string id)
    {
        if (!CurrentGalleryButtonsMap.TryGetValue(id, out var card) || (IsInFront(card) && !card.IsUploadedByUser)) return;
        CurrentGalleryButtonsMap.Remove(id);
        uploadedGalleryButtons.Remove(card);
        culler.Remove(card);
        card.Object.Destroy();
    }

    /// <summary>Removes all cards but the first ones.</summary>
    public void KeepFirst(int count)
    {
        culler.Clear();
        if (page.Services?.onlineGallerySetupManager is { } setupManager) setupManager.DestroyButtons(CurrentGalleryButtonsMap, count);
        else page.FindAbove<SceneGalleryButtonsManager>()?.DestroyButtons(CurrentGalleryButtonsMap, count);
        uploadedGalleryButtons.RemoveAll(card => !CurrentGalleryButtonsMap.ContainsKey(card.DIYObjectID));
    }

    /// <summary>Shows the cards of the selected kind, and hides the others.</summary>
    public void Filter()
    {
        culler.Clear();
        foreach (var card in CurrentGalleryButtonsMap.Values)
        {
            card.Object.Active = IsOfSelectedKind(card);
            if (card.Object.Active) culler.Add(card);
        }
    }

    public void ScrollToTop() => view.NormalizedPosition = Vector2.One;

    /// <summary>Moves a sign behind the last card if it is in the grid.</summary>
    public void MoveBehindLast(SceneObject? sign)
    {
        if (sign?.Parent == view.Content) sign.SiblingIndex = view.Content.Children.Count - 1;
    }

    /// <summary>Updates on each card whether its item exists here.</summary>
    public void Refresh()
    {
        foreach (var card in CurrentGalleryButtonsMap.Values) card.SetDownloadStatus();
    }

    /// <summary>Registers the card of a scene that the player has uploaded.</summary>
    public void AddUploaded(ObjectGalleryButton card)
    {
        if (!uploadedGalleryButtons.Contains(card)) uploadedGalleryButtons.Add(card);
    }

    /// <summary>Moves all scenes that exist here to the front, those by the player before the others.</summary>
    public void MoveDownloadedToFront()
    {
        foreach (var card in CurrentGalleryButtonsMap.Values)
            if (card.IsDownloded(isScene: true)) card.Object.SiblingIndex = 0;
        MoveUploadedToFront();
    }

    public void MoveUploadedToFront()
    {
        foreach (var card in uploadedGalleryButtons) card.Object.SiblingIndex = 0;
    }

    /// <summary>Returns the first card whose item doesn't exist here yet, otherwise the first of all. Null without cards.</summary>
    public ObjectGalleryButton? FindFirstToDownload()
    {
        // In the order in which the player sees them.
        var cards = view.Content.AllBelow<ObjectGalleryButton>().FindAll(IsOfSelectedKind);
        return cards.Find(static card => !card.IsOnDevice) ?? cards.FirstOrDefault();
    }

    /// <summary>Returns the card of a scene that can be liked, preferably one by the player.</summary>
    public ObjectGalleryButton? FindLikeable() =>
        uploadedGalleryButtons.Concat(CurrentGalleryButtonsMap.Values).FirstOrDefault(static card => card.CanBeLiked);

    private ObjectGalleryButton Add(GalleryItem item)
    {
        var card = template.Object.Copy(view.Content).Get<ObjectGalleryButton>()!;
        CurrentGalleryButtonsMap.Add(item.Id, card);
        card.Draw(item, isForScene, page);
        culler.Add(card);
        return card;
    }

    /// <summary>Returns the position after the previous item in the gallery's list, or after the scenes that exist here.</summary>
    private int FindIndex(CardList list, string id)
    {
        foreach (var earlier in list.GetPrevious(id))
            if (CurrentGalleryButtonsMap.TryGetValue(earlier, out var card) && !IsInFront(card)) return card.Object.SiblingIndex + 1;
        return CurrentGalleryButtonsMap.Values.Where(IsInFront).Select(static card => card.Object.SiblingIndex + 1).DefaultIfEmpty().Max();
    }

    /// <summary>Whether the card shows a scene that exists here. Those come before all others.</summary>
    private bool IsInFront(ObjectGalleryButton card) => isForScene && card.IsOnDevice;

    private bool IsOfSelectedKind(ObjectGalleryButton card) => Kind is null || card.SubType == Kind;
}
