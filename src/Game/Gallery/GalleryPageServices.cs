using Engine.Objects;
using Game.App.Screens;

namespace Game.Gallery;

/// <summary>The components and callbacks that a page of the gallery needs.</summary>
/// <param name="downloadingGalleryItemsCallback">
/// Called with false before the cards are requested, and with true when the first ones exist.
/// </param>
/// <param name="downloadConfirmationOverlay">Shows an item and the progress of its download.</param>
/// <param name="startLikeTutorial">Starts the tutorial that shows how to like a scene.</param>
/// <param name="stopLikeTutorial">Ends that tutorial.</param>
/// <param name="displayImagesErrorMessage">Shown in the dialog if a scene's large pictures can't be loaded.</param>
public sealed record GalleryPageServices(
    Action<bool> downloadingGalleryItemsCallback, APIUIHandler? downloadConfirmationOverlay,
    SaveDownloadedObjects? saveDownloadedObjects, OnlineGallerySetupManager? onlineGallerySetupManager,
    DIYSceneDownloader? sceneDownloader = null, ConfirmOverlay? uploadedByUserConfirmOverlay = null,
    Action? startLikeTutorial = null, Action? stopLikeTutorial = null, SceneObject? displayImagesErrorMessage = null);
